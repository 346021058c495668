/*
 * Spanish texts for creating an account, from the form through the confirmation mail to the
 * confirmed address, including confirmation on another device.
 */
import { nestTexts } from '~/packages/core/languages/translationBundles'

/**
 * {{email}} in verificationSent is a placeholder, not prose: translate around it and keep its
 * spelling.
 */
export default nestTexts({
  title: 'Crea tu cuenta',
  submit: 'Crear cuenta',
  known: '¿Ya tienes una cuenta?',
  name: 'Tu nombre',
  nameMissing: 'Tus compañeros te reconocen por tu nombre',
  checkEmailVerify: 'Mira tu correo para confirmar la cuenta',
  verificationSent: 'Hemos enviado un enlace a {{email}}. Ábrelo y esta página continuará sola.',
  verificationSentAgain: 'Hemos enviado otro correo. Mira tu bandeja de entrada.',
  backToInvitation: 'Volver a la invitación',
  otherAddress: 'Usar otra dirección',
  confirmed: 'Tu dirección está confirmada',
  confirmedElsewhere: 'Se confirmó en otro dispositivo. Inicia sesión para continuar aquí.',
})
