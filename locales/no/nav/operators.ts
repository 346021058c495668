export default {
  workspaces: 'Arbeidsområder',
  demoRequests: 'Forespørsler om demo',
  closedForOperators: 'Bare de som driver plattformen, kan åpne den.',
}
