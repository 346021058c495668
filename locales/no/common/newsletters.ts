export default {
  'templateConfirmDialog.dontAskAgainSession': 'Ikke spør igjen i denne økten',
  'newsletter.accessibility.ratings.needsImprovement': 'Bør forbedres',
  'a11y.missingAlt.title': '{{count}} bilde(r) uten beskrivelse',
  'a11y.missingAlt.description':
    'Fant {{count}} bilde(r) uten beskrivelse. Skjermlesere kan ikke fortelle hva de viser.',
  'a11y.missingAlt.suggestion': 'Beskriv alle bilder som betyr noe. La beskrivelsen stå tom bare for ren pynt.',
  'a11y.genericLinks.title': '{{count}} lenke(r) med intetsigende tekst',
  'a11y.genericLinks.description':
    'Fant lenker med teksten «{{texts}}». Den som bruker skjermleser, hører ofte bare lenkene og trenger mer.',
  'a11y.genericLinks.suggestion': 'Skriv hvor lenken fører, for eksempel «Se prisene våre» i stedet for «klikk her».',
  'a11y.missingLang.title': 'Språket mangler',
  'a11y.missingLang.description':
    '<html> har ikke attributtet lang, som sier hvilket språk e-posten er på. Skjermlesere trenger det for uttalen.',
  'a11y.missingLang.suggestion': 'Gi <html> attributtet lang (f.eks. <html lang="en">), som hjelper skjermlesere.',
  'a11y.tableRole.title': '{{count}} tabell(er) som ikke er merket som oppsett',
  'a11y.tableRole.description':
    'Fant {{count}} <table> uten role="presentation". Skjermlesere kan lese dem opp som data.',
  'a11y.tableRole.suggestion': 'Merk tabeller som bare brukes til oppsett.',
  'a11y.smallFont.title': '{{count}} del(er) med liten skrift',
  'a11y.smallFont.description':
    'Fant {{count}} del(er) med skrift under 12 piksler. Det er vanskelig å lese, særlig på telefonen.',
  'a11y.smallFont.suggestion': 'Bruk minst 14 piksler til vanlig tekst og 12 til det med liten skrift.',
  'a11y.missingTitle.title': 'Tittelen mangler',
  'a11y.missingTitle.description': 'E-posten har ingen <title>. Noen programmer bruker den for å vise hva den er.',
  'a11y.missingTitle.suggestion': 'Legg til en <title> i <head> som sier hva e-posten handler om.',
}
