export default {
  'There is no such action': 'Handlingen finnes ikke',
  'There is nothing to change': 'Det er ingenting å endre',
  'This is another person’s token': 'Dette tokenet tilhører en annen',
  'This is no workspace': 'Dette er ikke et arbeidsområde',
}
