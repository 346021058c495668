export default {
  'notifications.allSystemsOperational': 'Alle systemer virker',
  'notifications.dismiss': 'Lukk',
  'siteDown.console': 'Gå til kunngjøringene',
}
