export default {
  invitation: '{{inviter}} inviterer deg til {{workspace}}',
  invitationOpen: 'Åpne invitasjonen',
  invitationText:
    'Du er invitert til å jobbe med {{workspace}} i Zorvex. Rollen din: {{role}}. Invitasjonen er åpen i en uke.',
  workspaceEmail: 'Bekreft adressen til {{name}}',
  workspaceEmailText:
    'Skriv inn denne koden i Zorvex for å bekrefte at {{name}} kan nås på denne adressen. Den virker i 15 minutter. Hvis du ikke kjenner {{name}}, trenger du ikke å gjøre noe.',
  joinWanted: '{{address}} ber om å bli med i {{workspace}}',
  joinByLink: 'Via lenken «{{link}}»',
  joinByDomain: 'Adresser hos {{domain}} kan spørre',
  memberJoined: '{{name}} er med i {{workspace}}',
  workspaceArrived: '{{workspace}} er på plass',
  filesArrivedSome: '{{number}} filer ble med, {{lost}} kunne ikke leses',
  filesArrived: '{{number}} filer ble med',
  newAddress: 'Bekreft den nye adressen din',
  newAddressText:
    'Fra nå av logger du inn i Zorvex med denne adressen, så snart du har bekreftet at den er din. Lenken virker i 24 timer.',
  confirmAddress: 'Bekreft adressen',
  addressChanges: 'Adressen du logger inn med, er i ferd med å endres',
  addressChangesText:
    '{{sender}} i {{workspace}} ga kontoen din adressen {{address}}. Den gjelder når den er bekreftet der. Skriv til {{sender}} nå hvis dette er feil.',
  confirmSignUp: 'Bekreft adressen din',
  confirmSignUpText: 'Velkommen til {{product}}. Bekreft at denne adressen er din, så er kontoen klar.',
  signInLink: 'Innloggingslenken din',
  signInLinkText: 'Åpne denne lenken for å logge inn i {{product}}. Den virker én gang, i 15 minutter.',
  signIn: 'Logg inn',
  newPassword: 'Velg et nytt passord',
  newPasswordText:
    'Noen ba om et nytt passord til {{product}}-kontoen din. Hvis det ikke var deg, trenger du ikke å gjøre noe.',
  choosePassword: 'Velg et passord',
  hasAccount: 'Du har allerede en konto',
  hasAccountText:
    'Noen prøvde å registrere seg i {{product}} med denne adressen, som allerede har en konto. Denne lenken logger deg inn.',
  noAccount: 'Det finnes ingen konto med denne adressen',
  noAccountText:
    'Noen ba om å få logge inn i {{product}} med denne adressen, men den har ingen konto. Du kan opprette en.',
  createAccount: 'Opprett en konto',
  welcome: 'Velkommen til {{workspace}}',
  welcomeText: 'Hei {{name}}, hyggelig å ha deg her. I {{workspace}} har du rollen {{role}}.',
  openWorkspace: 'Åpne {{workspace}}',
  joined: 'Du er med i {{workspace}}',
  joinedText: 'Forespørselen din om å bli med i {{workspace}} er godkjent.',
  deleteWorkspace: 'Slette {{name}}?',
  deleteWorkspaceText:
    'Du ba om å slette arbeidsområdet {{name}}. Bekreft det innen 24 timer, så blir det slettet etter 30 dager. Fram til da kan du angre.',
  deleteWorkspaceNow:
    'Du ba om å slette arbeidsområdet {{name}} med en gang, med alt det inneholder. Bekreft det innen 24 timer. Dette kan ikke angres.',
  confirmDeletion: 'Bekreft slettingen',
  invitationBounced: 'Invitasjonen kom ikke frem',
  notDeliveredTo: 'Kunne ikke leveres til {{address}}: {{reason}}',
}
