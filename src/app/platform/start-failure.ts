import { SplashScreen } from '@capacitor/splash-screen';

/** Shows a page that says what to do, in place of an app that could not start. */
export function showStartFailure(error: unknown): void {
  console.error('The app could not start:', error);
  void SplashScreen.hide().finally(() => location.replace('assets/could-not-start.html'));
}
