export default {
  'A folder can’t lie in itself': 'En mappe kan ikke ligge i seg selv',
  'A page can’t lie below itself': 'En side kan ikke ligge under seg selv',
  'Only who manages Knowledge may delete folders': 'Bare de som styrer Kunnskap, kan slette mapper',
  'Only who manages Knowledge may delete pages': 'Bare de som styrer Kunnskap, kan slette sider',
  'Page not found': 'Siden finnes ikke',
  'The document is not there, or it is for others': 'Dokumentet finnes ikke, eller du har ikke tilgang til det',
  'The folder is gone, or only others may bring it back':
    'Mappen finnes ikke lenger, eller du har ikke lov til å hente den tilbake',
  'The folder is not empty': 'Mappen er ikke tom',
  'The link has expired': 'Lenken er utløpt',
  'The page can’t be changed': 'Siden kan ikke endres',
  'The stored file is gone': 'Den lagrede filen finnes ikke lenger',
  'This conversation is not here any more': 'Denne samtalen finnes ikke lenger',
  'There is something else with this id': 'Noe annet har allerede denne ID-en',
}
