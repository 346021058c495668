export default {
  'workspace.suspended': '{{name}} er satt på pause',
  'workspace.suspendedWhy': 'Ingenting er tapt. Vår kundestøtte forteller deg hvorfor, og hva du kan gjøre.',
  'i18n.domainLookupFailed': 'Domenet kunne ikke slås opp',
  'i18n.renewalFailed': 'Fornyelsen mislyktes',
  'i18n.domainRenewed': 'Domenet er fornyet',
  'i18n.domainRenewedNewExpiration': 'Domenet er fornyet. Det utløper nå {{date}}',
  enabled: 'På',
  disabled: 'Av',
}
