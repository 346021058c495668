export default {
  connectionEnded: '{{service}} må kobles til på nytt',
  connectionEndedText: 'Inntil da kommer det ikke inn noe derfra. Koble til på nytt, så fortsetter alt.',
  mentionInComment: '{{name}} nevnte deg i en kommentar til «{{title}}»',
  mentionInNamed: '{{name}} nevnte deg i «{{title}}»',
  mentionInSome: '{{name}} nevnte deg ({{kind}})',
  mentionIn: '{{name}} nevnte deg i {{title}}',
  mentionOn: '{{name}} nevnte deg på {{title}}',
  mention: '{{name}} nevnte deg',
}
