export default {
  'workspace.notOpened': 'Arbeidsområdet kunne ikke åpnes',
  'workspace.settingsNotSaved': 'Innstillingene kunne ikke lagres',
}
