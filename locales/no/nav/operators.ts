export default {
  workspaces: 'Arbeidsområder',
  apiKeys: 'API-nøkler',
  domains: 'Domener',
  platformPhones: 'Telefoner',
  mailQueue: 'Utgående e-post',
  demoRequests: 'Forespørsler om demo',
  platformTemplates: 'Maler',
  closedForOperators: 'Bare de som driver plattformen, kan åpne den.',
  closedByRole: 'Rollen din på plattformen omfatter ikke dette.',
  'supportView.banner': 'Du ser {{workspace}} som {{as}} og kan ikke endre noe',
  'supportView.left': '{{count}} min igjen',
  'supportView.leave': 'Avslutt',
}
