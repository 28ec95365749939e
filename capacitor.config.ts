/**
 * The phone's app around the built pages: `npm install @capacitor/cli@8 @capacitor/ios@8`, `npx cap add ios`, then
 * `npx cap sync` after each build; Android likewise.
 */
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
