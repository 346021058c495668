export default {
  'Only those who manage the brand choose who sees it': 'Bare de som administrerer merkevaren, velger hvem som ser den',
  'There is no such action': 'Handlingen finnes ikke',
  'There is nothing to change': 'Det er ingenting å endre',
  'This is another person’s token': 'Dette tokenet tilhører en annen',
  'This is no workspace': 'Dette er ikke et arbeidsområde',
  'Others keep something in this folder that you do not see': 'Andre har noe i denne mappen som du ikke ser',
  'You may not change the brand here': 'Du kan ikke endre merkevaren her',
  'You have no access to the brand here': 'Du har ikke tilgang til merkevaren her',
  'Which family is wanted?': 'Hvilken skriftfamilie gjelder det?',
  'There is no typeface of this name': 'Det finnes ingen skrift med dette navnet',
  'These are too many files at once': 'Dette er for mange filer på én gang',
}
