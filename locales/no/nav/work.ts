export default {
  work: 'Arbeid',
  projects: 'Prosjekter',
  project: 'Prosjekt',
  requests: 'Forespørsler',
  request: 'Forespørsel',
  newRequest: 'Ny forespørsel',
  assetRequests: 'Forespørsler til merkevaren',
  requestAsset: 'Be om noe fra merkevaren',
  customerTasks: 'Oppgaver',
  flowSettings: 'Prosjekter og oppgaver',
  flowSettingsDesc: 'Arbeidsflyter, prosjektfelter, farger på frister og private prosjekter',
  flowSettingsWords: 'status arbeidsflyt tavle felter frist privat',
}
