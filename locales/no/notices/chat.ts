export default {
  messageIn: '{{name}} i #{{channel}}',
  messageLater: 'Du ville komme tilbake til denne meldingen',
}
