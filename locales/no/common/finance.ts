export default {
  'errors.noWorkspaceSelected': 'Ikke valgt arbeidsområde',
}
