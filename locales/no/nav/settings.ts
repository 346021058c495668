export default {
  personalGroup: 'Personlig',
  back: 'Tilbake',
  profileDesc: 'Opplysninger om deg og valgene dine',
  offlineDesc: 'Se endringer som venter, og hva nettleseren lagrer',
  myConnectionsDesc: 'Koble til egne kalendere, e-post, sosiale medier og andre kontoer',
  mySupportDesc: 'Følg sakene og ønskene du har sendt inn',
  teamDesc: 'Inviter folk, og styr roller, grupper og hvem som leder hvem',
  workspaceSettingsDesc: 'Merkevare, firmaopplysninger, domene, dokumenter, bruk og felles pålogging',
  connectionsDesc: 'Koble til andre verktøy og tjenester',
  navigationDesc: 'Velg appene i arbeidsområdet og rekkefølgen deres',
  departmentsDesc: 'Knytt felles postkasser til kundestøtte, salg, HR og andre avdelinger',
}
