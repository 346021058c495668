/** What the server writes to people who can't sign in yet. */
export default {
  confirmSignUp: 'Bestätigen Sie Ihre Adresse',
  confirmSignUpText:
    'Willkommen bei {{product}}. Bestätigen Sie, dass diese Adresse Ihre ist, und Ihr Konto ist bereit.',
  confirmAddress: 'Adresse bestätigen',
  signInLink: 'Ihr Anmeldelink',
  signInLinkText: 'Öffnen Sie diesen Link, um sich bei {{product}} anzumelden. Er gilt einmal, 15 Minuten lang.',
  signIn: 'Anmelden',
  newPassword: 'Wählen Sie ein neues Passwort',
  newPasswordText:
    'Jemand hat ein neues Passwort für Ihr Konto bei {{product}} angefordert. Wenn Sie das nicht waren, brauchen Sie nichts zu tun.',
  choosePassword: 'Passwort wählen',
  hasAccount: 'Sie haben schon ein Konto',
  hasAccountText:
    'Jemand wollte sich mit dieser Adresse bei {{product}} registrieren, aber sie hat schon ein Konto. Mit diesem Link melden Sie sich an.',
  noAccount: 'Zu dieser Adresse gibt es kein Konto',
  noAccountText:
    'Jemand wollte sich mit dieser Adresse bei {{product}} anmelden, aber sie hat kein Konto. Sie können eines erstellen.',
  createAccount: 'Konto erstellen',
}
