export default {
  campaignNotSent: 'Ikke sendt: {{name}}',
  postNotPublished: 'Innlegget ble ikke publisert',
  sequencePaused: 'Sekvens satt på pause: {{name}}',
  sequenceMailbox: 'Postboksen kan ikke sende lenger',
  campaignNotTranslated: 'Ikke oversatt ennå: {{name}}',
  campaignNobody: 'Ingen som kunne få den, var igjen',
}
