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
  },
}
