export default {
  meeting: 'Møte',
  newMeeting: 'Nytt møte',
  meetingNotes: 'Møtenotater',
  meetingNotesHint: 'Samtaler som er tatt opp, med det som ble sagt og lovet',
  recordTalk: 'Ta opp en samtale',
  recording: 'Opptak',
}
