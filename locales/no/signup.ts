/*
 * Supplies the Norwegian wording for creating an account and confirming its email address,
 * exported through nestTexts.
 */
import { nestTexts } from '~/packages/core/languages/translationBundles'

/**
 * Only verificationSent takes a value, {{email}}; the text for a repeated mail names no address.
 * Translate around the placeholder and leave the keys alone, since they are what a lookup matches
 * on.
 */
export default nestTexts({
  title: 'Opprett kontoen din',
  submit: 'Opprett konto',
  known: 'Har du en konto?',
  name: 'Navnet ditt',
  nameMissing: 'Kollegene kjenner deg ved navn',
  checkEmailVerify: 'Se i innboksen for å bekrefte kontoen',
  verificationSent: 'Vi sendte en lenke til {{email}}. Åpne den, så går denne siden videre av seg selv.',
  verificationSentAgain: 'En ny bekreftelse er sendt. Se i innboksen din.',
  backToInvitation: 'Tilbake til invitasjonen',
  otherAddress: 'Bruk en annen adresse',
  confirmed: 'Adressen din er bekreftet',
  confirmedElsewhere: 'Den ble bekreftet på en annen enhet. Logg inn for å gå videre her.',
  terms: 'Vilkår',
  privacyPolicy: 'Personvern',
  whatHolds: 'Med dette godtar du:',
})
