/*
 * German texts for signing up, from the form and its missing-name hint to the messages shown while
 * an address waits to be confirmed and after it has been.
 */
import { nestTexts } from '~/packages/core/languages/translationBundles'

/**
 * The keys match those of the Arabic texts. {{email}} in verificationSent is a slot for the
 * address and must survive any rewording. confirmed is for an address that has been confirmed,
 * while confirmedElsewhere covers a confirmation on another device, where the reader still has to
 * sign in here.
 */
export default nestTexts({
  title: 'Erstellen Sie Ihr Konto',
  submit: 'Konto erstellen',
  known: 'Haben Sie ein Konto?',
  name: 'Ihr Name',
  nameMissing: 'Daran erkennen Kollegen Sie',
  checkEmailVerify: 'Sehen Sie in Ihre E-Mails, und bestätigen Sie Ihr Konto',
  verificationSent:
    'Wir haben einen Link an {{email}} gesendet. Öffnen Sie ihn, und diese Seite geht von selbst weiter.',
  verificationSentAgain: 'Eine neue E-Mail ist unterwegs. Sehen Sie in Ihren Posteingang.',
  backToInvitation: 'Zurück zur Einladung',
  otherAddress: 'Andere Adresse verwenden',
  confirmed: 'Ihre Adresse ist bestätigt',
  confirmedElsewhere: 'Sie wurde auf einem anderen Gerät bestätigt. Melden Sie sich an, um hier weiterzumachen.',
})
