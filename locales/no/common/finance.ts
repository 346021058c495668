export default {
  'home.checklist.steps.importXero.title': 'Koble til Xero',
  'home.checklist.steps.importXero.description': 'Bankkontoene der og linjene deres står da også her',
  'home.checklist.steps.invoice.title': 'Send den første fakturaen',
  'home.checklist.steps.invoice.description': 'Kunden får den på e-post, og du ser når den er betalt',
  'errors.noWorkspaceSelected': 'Ikke valgt arbeidsområde',
}
