export default {
  brandChanged: '«{{title}}» ble endret i designene dine',
  brandUndone: 'Endringen av «{{title}}» ble tatt tilbake',
  brandOutcome: '{{changed}} oppdatert',
  brandOutcomeLeft: '{{changed}} oppdatert, {{left}} forble som de var',
}
