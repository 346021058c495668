export default {
  'apps.ask': 'Be om den',
  'apps.switchOn': 'Slå på {{app}}',
  'apps.switchItOn': 'Slå på',
  'apps.switchOnText': 'Alle i arbeidsområdet får den, med de rettighetene de har.',
  'apps.isOn': '{{app}} er slått på for alle',
  'apps.askFor': 'Be om {{app}}',
  'apps.reason': 'Hva trenger du den til?',
  'apps.asked': 'Administratorene har fått beskjed',
  'apps.waiting_one': '{{count}} person har spurt',
  'apps.waiting_other': '{{count}} personer har spurt',
}
