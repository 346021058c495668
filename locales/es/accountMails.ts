/** What the server writes to people who can't sign in yet. */
export default {
  confirmSignUp: 'Confirma tu dirección',
  confirmSignUpText:
    'Te damos la bienvenida a {{product}}. Confirma que esta dirección es tuya y tu cuenta estará lista.',
  confirmAddress: 'Confirmar dirección',
  signInLink: 'Tu enlace para iniciar sesión',
  signInLinkText: 'Abre este enlace para iniciar sesión en {{product}}. Funciona una vez, durante 15 minutos.',
  signIn: 'Iniciar sesión',
  newPassword: 'Elige una nueva contraseña',
  newPasswordText:
    'Alguien pidió una nueva contraseña para tu cuenta de {{product}}. Si no fuiste tú, no tienes que hacer nada.',
  choosePassword: 'Elegir contraseña',
  hasAccount: 'Ya tienes una cuenta',
  hasAccountText:
    'Alguien intentó registrarse en {{product}} con esta dirección, que ya tiene una cuenta. Este enlace inicia tu sesión.',
  noAccount: 'No hay ninguna cuenta con esta dirección',
  noAccountText:
    'Alguien quiso iniciar sesión en {{product}} con esta dirección, pero no tiene cuenta. Puedes crear una.',
  createAccount: 'Crear una cuenta',
}
