package app.brimley.mobile;

import android.content.res.Configuration;
import android.graphics.Color;
import android.os.Build;
import android.os.Bundle;
import android.webkit.WebSettings;
import androidx.activity.EdgeToEdge;
import androidx.activity.SystemBarStyle;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        super.onCreate(savedInstanceState);
        // The status bar's text is light in both themes. The page extends behind the bar, except on Android 8 and 9:
        // their newest web view doesn't support that, so the bar needs a background of its own.
        int background = Build.VERSION.SDK_INT < Build.VERSION_CODES.Q ? getColor(R.color.brand) : Color.TRANSPARENT;
        EdgeToEdge.enable(this, SystemBarStyle.dark(background));
        followTextSize(getResources().getConfiguration());
    }

    @Override
    public void onConfigurationChanged(Configuration configuration) {
        super.onConfigurationChanged(configuration);
        followTextSize(configuration);
    }

    /**
     * Applies the user's text size to the root element, so that the layout, measured in rem, makes room for it. By itself
     * the web view enlarges only the letters.
     */
    private void followTextSize(Configuration configuration) {
        if (getBridge() == null) return; // this device has no web view
        WebSettings settings = getBridge().getWebView().getSettings();
        settings.setTextZoom(100);
        settings.setDefaultFontSize(Math.round(16 * configuration.fontScale));
    }
}
