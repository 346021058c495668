export default {
  messageIn: '{{name}} i #{{channel}}',
  missedHuddle: 'Tapt småprat med {{name}}',
  messageNotSent: 'Meldingen din kunne ikke sendes',
  messageLater: 'Du ville komme tilbake til denne meldingen',
}
