export default {
  'services.jira': 'Oppgaver laget av saker',
}
