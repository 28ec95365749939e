/** The phone's app around the built pages: `npx cap add ios`, `npx cap add android`, then `npx cap sync` after each build. */
export default {
  appId: 'com.quorvane.groundtally',
  appName: 'Groundtally',
  webDir: 'dist',
  plugins: {
    // The app hides it as soon as it can show something; this is for a start that fails before.
    SplashScreen: { launchShowDuration: 5000, launchAutoHide: true, backgroundColor: '#ffffff' },
    // While the app is open it shows notifications itself.
    PushNotifications: { presentationOptions: [] },
  },
}
