export default {
  'There is no open invitation for this app': 'Det er ingen åpen invitasjon til denne appen',
}
