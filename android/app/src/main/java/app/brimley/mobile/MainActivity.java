package app.brimley.mobile;

import android.graphics.Color;
import android.os.Build;
import android.os.Bundle;
import androidx.activity.EdgeToEdge;
import androidx.activity.SystemBarStyle;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        super.onCreate(savedInstanceState);
        // The status bar's text is light in both themes. The page draws behind it, except on Android 8 and 9, whose last
        // web view can't: there the bar needs a background.
        int background = Build.VERSION.SDK_INT < Build.VERSION_CODES.Q ? getColor(R.color.brand) : Color.TRANSPARENT;
        EdgeToEdge.enable(this, SystemBarStyle.dark(background));
    }
}
