export default {
  messageIn: '{{name}} i #{{channel}}',
  missedHuddle: 'Tapt småprat med {{name}}',
  messageLater: 'Du ville komme tilbake til denne meldingen',
}
