export default {
  meeting: 'Møte',
  newMeeting: 'Nytt møte',
}
