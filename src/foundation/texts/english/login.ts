import type { StringTable } from '../StringTable'

/** The blocks around the sign-in; the greeting also stands in for a language without login texts. */
export const authStrings = {
  greeting: {
    'login.greeting.text.line1': 'Hey there!',
    'login.greeting.text.line2': 'Welcome to',
  },
  authentication: {
    'authentication.primaryErrorText': 'Unable to login.',
    'authentication.secondaryErrorText':
      'Couldn’t log in due to an authentication error. Try again or contact your Admin to see what went wrong.',
  },
  authorisation: {
    'authorisation.tenantInactive.primary': '{0} is no longer active',
    'authorisation.tenantInactive.secondary': 'Please contact your administrator.',
    'authorisation.userHasNoAccessAnyTenant.primary': 'You are not authorised to access any Workspaces.',
    'authorisation.userHasNoAccessAnyTenant.secondary': 'Please contact your administrator.',
    'authorisation.userHasNoAccessToTenant.primary': 'You are not authorised to access {0}',
    'authorisation.userHasNoAccessToTenant.secondary': 'Please contact your administrator.',
    'authorisation.mfaNotMet.primary': 'Multi-factor authentication required',
    'authorisation.mfaNotMet.secondary':
      'Please enable multi-factor authentication in your account settings.',
    'authorisation.authTypeNotMet.primary': '{0} requires you to log in with {1}.',
    'authorisation.authTypeNotMet.secondary': 'You have logged in with {0}. Please log in with {1}.',
    'authorisation.tenantToAuthoriseCannotBeDetermined.primary':
      'Unable to determine the Workspace you are trying to access.',
    'authorisation.tenantToAuthoriseCannotBeDetermined.secondary': 'Please select your workspace.',
    'authorisation.internalError.primary': 'Unable to login.',
    'authorisation.internalError.secondary':
      'Couldn’t log in due to a technical error. Try again or contact your Admin to see what went wrong.  ',
    'authorisation.offlineError.primary': 'Unable to login.',
    'authorisation.offlineError.secondary':
      'You are offline and we require an internet connection to log you in. Please connect to the internet and try again.',
  },
  tenantSelection: {
    'tenantSelect.title': 'Select a Workspace',
  },
} satisfies Record<string, StringTable>

export const englishLoginStrings: StringTable = {
  'login.expired.generic': 'Your session has expired. Please log in again.',
  'login.title': 'Login',
  'login.fields.loginId': 'Client ID',
  'login.fields.username': 'Username',
  'login.fields.password': 'Password',
  'login.fields.region': 'Region',
  'login.fields.region.au': 'Australia',
  'login.fields.region.uk': 'United Kingdom',
  'login.fields.region.us': 'North America',
  'login.fields.rememberMe': 'Remember Me',
  'login.fields.forgotPassword': 'Forgot Your Password?',
  'login.fields.changeTenantId': 'Change your Client ID',
  'login.error.required.loginId': 'Please enter your Client ID',
  'login.error.required.username': 'Please enter your Username',
  'login.error.required.password': 'Please enter your Password',
  'login.action': 'Login',
  'login.fail':
    'There was a problem submitting your request. Please check that you have network connection or try updating the app to the latest verison.',
  'login.reset.title': 'Password Reset',
  'login.reset.action': 'Reset Password',
  'login.reset.success': 'An email has been sent with reset instructions.',
  'login.reset.fail': 'An error occurred whilst resetting your password, please contact your admin.',
  'login.link.takeOver': 'You are signed in as {0}. Sign in as {1} instead?',
  'language.select': 'Language',
}

export const tenantLoginStrings: StringTable = {
  'tenantLogin.authTypeNotMetError.title': 'You need to login with {0}.',
  'tenantLogin.authTypeNotMetError.message':
    'Your company requires you to login with {0}.\nEnter your Client ID below, then tap on the Login with {0} button on the next screen.',
  'tenantLogin.switchNewAuthError.title': "We've changed the way you log into your account.",
  'tenantLogin.switchNewAuthError.message':
    "At Quorvane, we take online security seriously. To protect your account, you'll now be asked to log in using the email address associated to your account.",
  'tenantLogin.internalServerError.title': 'Unable to log into your account.',
  'tenantLogin.internalServerError.message': 'You could not log into your account due to a technical issue.',
  'tenantLogin.internalServerError.messageSupportLink': 'Tap here to contact Quorvane Support for help.',
}
