export default {
  eventSoon: '{{title}} begynner snart',
  eventInvitation: '{{name}} inviterer deg til {{title}}',
  eventMoved: '{{name}} endret tid eller sted for {{title}}',
  eventWithoutYou: '{{name}} fjernet deg fra {{title}}',
  eventCancelled: '{{name}} avlyste {{title}}',
  meetingsHandedOn: '{{name}} har sluttet, og du leder møtene deres fra nå av',
  eventAccepted: '{{name}} kommer til {{title}}',
  eventDeclined: '{{name}} kan ikke komme til {{title}}',
  eventOtherTime: '{{name}} foreslår et annet tidspunkt for {{title}}',
}
