export default {
  campaignNotSent: 'Ikke sendt: {{name}}',
  campaignNotTranslated: 'Ikke oversatt ennå: {{name}}',
  campaignNobody: 'Ingen som kunne få den, var igjen',
}
