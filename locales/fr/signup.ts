/*
 * French texts for creating an account, from the form through the confirmation mail to the
 * confirmed address, including confirmation on another device.
 */
import { nestTexts } from '~/packages/core/languages/translationBundles'

/**
 * Keep {{email}} as spelled. Apostrophes are the curly ’ because a straight one would end these
 * single-quoted strings.
 */
export default nestTexts({
  title: 'Créez votre compte',
  submit: 'Créer un compte',
  known: 'Vous avez un compte ?',
  name: 'Votre nom',
  nameMissing: 'Vos collègues vous reconnaissent à votre nom',
  checkEmailVerify: 'Consultez vos e-mails pour confirmer votre compte',
  verificationSent: 'Nous avons envoyé un lien à {{email}}. Ouvrez-le, et cette page continue toute seule.',
  verificationSentAgain: 'Un nouvel e-mail est en route. Consultez votre boîte de réception.',
  backToInvitation: 'Retour à l’invitation',
  otherAddress: 'Utiliser une autre adresse',
  confirmed: 'Votre adresse est confirmée',
  confirmedElsewhere: 'Elle a été confirmée sur un autre appareil. Connectez-vous pour continuer ici.',
})
