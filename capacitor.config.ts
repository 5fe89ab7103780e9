import type { CapacitorConfig } from '@capacitor/cli';

const config: CapacitorConfig = {
  appId: 'app.brimley.mobile',
  appName: 'Brimley',
  webDir: 'dist/app/browser',
  zoomEnabled: true, // with two fingers
  // Angular builds for this browser engine or newer. On an older one, Android shows the error page.
  android: { minWebViewVersion: 119 },
  server: { errorPath: 'assets/could-not-start.html' },
  plugins: {
    SplashScreen: { launchAutoHide: false },
    CapacitorHttp: { enabled: false },
  },
};

export default config;
