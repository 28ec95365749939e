import type { StringTable } from '../texts/StringTable'
import { englishLoginStrings } from '../texts/english'
import type { Language } from './Language'

/** The texts of the login screens are on the device in every language; all others come with a bundle. */
export const loginStrings: Record<Language, StringTable> = {
  en: englishLoginStrings,
  es: {
    'login.expired.generic': 'Su sesión ha caducado. Por favor inicie sesión de nuevo.',
    'login.title': 'Iniciar',
    'login.fields.loginId': 'Cliente',
    'login.fields.username': 'Nombre de usuario',
    'login.fields.password': 'Contraseña',
    'login.fields.region': 'Región',
    'login.fields.region.au': 'Australia',
    'login.fields.region.uk': 'Reino Unido',
    'login.fields.region.us': 'Norteamérica',
    'login.fields.rememberMe': 'Recuérdame',
    'login.fields.forgotPassword': '¿Olvidaste tu contraseña?',
    'login.fields.changeTenantId': 'Cambia tu ID de cliente',
    'login.error.required.loginId': 'Por favor ingrese su ID de cliente',
    'login.error.required.username': 'Por favor ingrese su nombre de usuario',
    'login.error.required.password': 'Por favor introduzca su contraseña',
    'login.action': 'Iniciar',
    'login.fail':
      'Hubo un problema al enviar su solicitud. Compruebe que tiene conexión de red o intente actualizar la aplicación a la última versión.',
    'login.reset.title': 'Restablecimiento de contraseña',
    'login.reset.action': 'Restablecer la contraseña',
    'login.reset.success': 'Se ha enviado un correo electrónico con instrucciones de reinicio.',
    'login.reset.fail': 'Se produjo un error al restablecer su contraseña, comuníquese con su administrador.',
    'language.select': 'Idioma',
    Login: 'Iniciar sesión',
    Next: 'Siguiente',
    'login.greeting.text.line1': '¡Hola!',
    'login.greeting.text.line2': 'Le damos la bienvenida a',
    'authentication.primaryErrorText': 'No se pudo iniciar la sesión.',
    'authentication.secondaryErrorText':
      'No se pudo iniciar la sesión por un error de autenticación. Inténtelo de nuevo o pregunte a su administrador.',
    'tenantLogin.authTypeNotMetError.title': 'Debe iniciar la sesión con {0}.',
    'tenantLogin.authTypeNotMetError.message':
      'Su empresa pide iniciar la sesión con {0}.\nIndique abajo su ID de cliente y toque el botón Iniciar con {0} en la pantalla siguiente.',
    'tenantLogin.switchNewAuthError.title': 'Hemos cambiado la forma de entrar en su cuenta.',
    'tenantLogin.switchNewAuthError.message':
      'En Quorvane nos tomamos en serio la seguridad. Para proteger su cuenta, ahora entrará con el correo electrónico asociado a ella.',
    'tenantLogin.internalServerError.title': 'No se pudo entrar en su cuenta.',
    'tenantLogin.internalServerError.message': 'No se pudo entrar en su cuenta por un problema técnico.',
    'tenantLogin.internalServerError.messageSupportLink':
      'Toque aquí para pedir ayuda al soporte de Quorvane.',
  },
  fr: {
    'login.expired.generic': 'Votre session a expiré. Veuillez vous connecter à nouveau.',
    'login.title': 'Se connecter',
    'login.fields.loginId': 'ID client',
    'login.fields.username': "Nom d'utilisateur",
    'login.fields.password': 'mot de passe',
    'login.fields.region': 'Région',
    'login.fields.region.au': 'Australie',
    'login.fields.region.uk': 'Royaume-Uni',
    'login.fields.region.us': 'Amérique du Nord',
    'login.fields.rememberMe': 'Se souvenir de moi',
    'login.fields.forgotPassword': 'Mot de passe oublié ?',
    'login.fields.changeTenantId': 'Modifier votre ID client',
    'login.error.required.loginId': 'Veuillez saisir votre ID client',
    'login.error.required.username': "Veuillez saisir votre nom d'utilisateur",
    'login.error.required.password': 'Veuillez saisir votre mot de passe',
    'login.action': 'Se connecter',
    'login.fail':
      "Un problème s'est produit lors de votre connexion. Vérifiez que vous disposez d'une connexion réseau ou essayez de mettre à jour l'application à la version la plus récente.",
    'login.reset.title': 'Réinitialisation du mot de passe',
    'login.reset.action': 'Réinitialiser le mot de passe',
    'login.reset.success': 'Un e-mail a été envoyé avec les instructions de réinitialisation.',
    'login.reset.fail':
      "Une erreur s'est produite lors de la réinitialisation de votre mot de passe, veuillez contacter votre administrateur.",
    'language.select': 'Langue',
    Login: 'Se connecter',
    Next: 'Suivant',
    'login.greeting.text.line1': 'Bonjour !',
    'login.greeting.text.line2': 'Bienvenue sur',
    'authentication.primaryErrorText': 'Connexion impossible.',
    'authentication.secondaryErrorText':
      'Connexion impossible à cause d’une erreur d’authentification. Réessayez ou contactez votre administrateur.',
    'tenantLogin.authTypeNotMetError.title': 'Vous devez vous connecter avec {0}.',
    'tenantLogin.authTypeNotMetError.message':
      'Votre entreprise demande une connexion avec {0}.\nSaisissez votre ID client ci-dessous, puis touchez le bouton Se connecter avec {0} à l’écran suivant.',
    'tenantLogin.switchNewAuthError.title': 'La connexion à votre compte a changé.',
    'tenantLogin.switchNewAuthError.message':
      'Chez Quorvane, la sécurité en ligne compte. Pour protéger votre compte, vous vous connecterez désormais avec l’adresse e-mail qui lui est associée.',
    'tenantLogin.internalServerError.title': 'Impossible de se connecter à votre compte.',
    'tenantLogin.internalServerError.message': 'Un problème technique empêche la connexion à votre compte.',
    'tenantLogin.internalServerError.messageSupportLink':
      'Touchez ici pour demander de l’aide au support de Quorvane.',
  },
}
