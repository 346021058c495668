export default {
  'workspace.suspended': '{{name}} er satt på pause',
  'workspace.suspendedWhy': 'Ingenting er tapt. Vår kundestøtte forteller deg hvorfor, og hva du kan gjøre.',
}
