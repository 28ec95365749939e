/**
 * The phone's app around the built pages: `npm install @capacitor/cli@8 @capacitor/ios@8`, `npx cap add ios`, then
 * `npx cap sync` after each build; Android likewise.
 *
 * Both projects declare the address "quorvane-auth:", to which the sign-in comes back. The one for iOS asks for iOS 17
 * (`IPHONEOS_DEPLOYMENT_TARGET`) and says why the app uses camera, photos and position (`NSCameraUsageDescription`,
 * `NSPhotoLibraryUsageDescription`, `NSPhotoLibraryAddUsageDescription`, `NSLocationWhenInUseUsageDescription`): without
 * these texts iOS ends the app at the first photo.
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
