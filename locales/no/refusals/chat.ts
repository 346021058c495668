export default {
  'A channel called "{{a}}" already exists in this workspace':
    'Det finnes allerede en kanal som heter «{{a}}» i dette arbeidsområdet',
  'A conversation keeps its people': 'Deltakerne i en samtale kan ikke byttes ut',
  'A conversation of two can be hidden, not left': 'En samtale mellom to kan skjules, men ikke forlates',
  'A private conversation stays private': 'En privat samtale kan ikke gjøres åpen for andre',
  'Can only convert direct message channels': 'Bare direktemeldinger kan gjøres om',
  'Can only convert group DMs with 3+ members': 'Bare gruppesamtaler med minst tre deltakere kan gjøres om',
  'Cannot leave the #general channel. You will be removed automatically when you leave the workspace.':
    'Ingen kan forlate #general. Du fjernes automatisk når du forlater arbeidsområdet.',
  'Channel not found': 'Kanalen finnes ikke',
  'Direct messages do not have ownership.': 'Direktemeldinger har ingen eier.',
  'Give the channel a name': 'Gi kanalen et navn',
  'New owner must be a member of the channel.': 'Den nye eieren må være medlem av kanalen.',
  'Only administrators of the workspace archive channels, and #general only its owner':
    'Bare administratorer kan arkivere kanaler, og bare eieren kan arkivere #general',
  'Only channel admins can pin messages in this channel.':
    'Bare kanaladministratorer kan feste meldinger i denne kanalen.',
  'Only members of the workspace can be added': 'Du kan bare legge til medlemmer av arbeidsområdet',
  'Only members of the workspace can be written to': 'Du kan bare skrive til medlemmer av arbeidsområdet',
  'Only the channel owner or a workspace admin can transfer ownership.':
    'Bare kanaleieren eller en administrator i arbeidsområdet kan overføre eierskapet.',
  'That user is already the owner.': 'Denne personen er allerede eier.',
  'The #general channel stays as it is': 'Kanalen #general kan ikke endres',
  'The other site takes too long': 'Det andre nettstedet bruker for lang tid',
  'This message no longer exists': 'Meldingen finnes ikke',
  'This conversation has been archived': 'Samtalen er arkivert',
  'This conversation has been deleted': 'Samtalen er slettet',
  'This message could not be sent': 'Denne meldingen kunne ikke sendes',
  'This message has been sent already': 'Denne meldingen er allerede sendt',
  'You can no longer write in this conversation': 'Du kan ikke lenger skrive i denne samtalen',
  'You may not create this channel': 'Du kan ikke opprette denne kanalen',
  'You may not share this file': 'Du kan ikke dele denne filen',
}
