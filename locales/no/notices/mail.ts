export default {
  mailProposals: 'Assistenten har forslag til innboksen din',
  mailNothing: 'Assistenten fant ingenting å gjøre i innboksen din',
}
