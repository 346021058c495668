export default {
  'apps.ask': 'Be om den',
  'apps.askFor': 'Be om {{app}}',
  'apps.reason': 'Hva trenger du den til?',
  'apps.asked': 'Administratorene har fått beskjed',
  'apps.waiting_one': '{{count}} person har spurt',
  'apps.waiting_other': '{{count}} personer har spurt',
}
