export default {
  workspaces: 'Arbeidsområder',
  apiKeys: 'API-nøkler',
  domains: 'Domener',
  mailQueue: 'Utgående e-post',
  demoRequests: 'Forespørsler om demo',
  closedForOperators: 'Bare de som driver plattformen, kan åpne den.',
  'supportView.banner': 'Du ser {{workspace}} som {{as}} og kan ikke endre noe',
  'supportView.left': '{{count}} min igjen',
  'supportView.leave': 'Avslutt',
}
