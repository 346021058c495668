export default {
  mailProposals: 'Assistenten har forslag til innboksen din',
  mailTidied: 'Assistenten har ryddet i innboksen din',
  mailNothing: 'Assistenten fant ingenting å gjøre i innboksen din',
}
