import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  'demoLeadsDashboard.name': 'Navn',
  'demoLeadsDashboard.message': 'Melding',
  'demoLeadsDashboard.received': 'Mottatt',
  'demoLeadsDashboard.newest': 'Nyeste først',
  'demoLeadsDashboard.oldest': 'Eldste først',
  'demoLeadsDashboard.sortedBy': 'Sortert etter',
  'demoLeadsDashboard.contacted': 'Kontaktet',
  'demoLeadsDashboard.spam': 'Søppel',
  'demoLeadsDashboard.statusOf': 'Status for forespørselen fra {{name}}',
  'demoLeadsDashboard.showLess': 'Vis mindre',
  'demoLeadsDashboard.notChanged': 'Statusen kunne ikke endres',
  'demoLeadsDashboard.failed': 'Forespørslene kunne ikke lastes',
  'demoLeadsDashboard.empty': 'Ingen forespørsler ennå',
  'demoLeadsDashboard.emptyText': 'Det folk spør om på nettstedet, kommer hit',
})
