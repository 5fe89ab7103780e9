import type { CapacitorConfig } from '@capacitor/cli';

const config: CapacitorConfig = {
  appId: 'app.brimley.mobile',
  appName: 'Brimley',
  webDir: 'dist/app/browser',
  zoomEnabled: true, // by pinching
  // The oldest web view that Angular builds for. On older ones, Android shows the page in `errorPath`.
  android: { minWebViewVersion: 119 },
  // If Capacitor handled notifications, the push plug-in would miss a tap that starts the app.
  ios: { handleApplicationNotifications: false },
  server: { errorPath: 'assets/could-not-start.html' },
  plugins: {
    SplashScreen: { launchAutoHide: false },
    CapacitorHttp: { enabled: false },
  },
};

export default config;
