import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  verified: 'Bekreftet',
  twoFAComplete: 'Totrinnsbekreftelsen er fullført.',
  verificationFailed: 'Bekreftelsen mislyktes',
  sessionErrorDesc: 'Vi kunne ikke logge deg inn. Prøv igjen.',
  invalidCode: 'Koden er ikke riktig. Prøv igjen.',
  loginFailed: 'Innloggingen mislyktes',
  invalidCredentialsDetailed:
    'Adressen eller passordet er ikke riktig. Hvis du registrerte deg med Google eller Microsoft, bruk de knappene – eller trykk «Glemt passordet?» for å velge et.',
  googleSignInFailed: 'Innlogging med Google mislyktes',
  googleSignInPreviewUnavailable: 'Innlogging med Google finnes ikke i denne forhåndsvisningen. Bruk e-post.',
  microsoftSignInFailed: 'Innlogging med Microsoft mislyktes',
  microsoftSignInPreviewUnavailable: 'Innlogging med Microsoft finnes ikke i denne forhåndsvisningen. Bruk e-post.',
  appleSignInFailed: 'Innlogging med Apple mislyktes',
  failedToAcceptInvitesRetry: 'Invitasjonene kunne ikke godtas. Prøv igjen.',
})
