export default {
  calendar: 'Kalender',
}
