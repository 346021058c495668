export default {
  'design.title': 'Begynn på et design',
  'design.answer':
    'Åpne **Skap** og velg hva det skal bli: et design som en plakat eller en etikett, en presentasjon eller et innlegg. Alt du gjør, lagres underveis.\n\nEn PDF, en SVG eller et bilde kan også være begynnelsen: filen åpnes som et design med deler du kan flytte.',
  'design.open': 'Åpne Skap',
  'project.title': 'Finn et prosjekt igjen, eller gjenopprett det',
  'project.answer':
    'Alt som er designet, skrevet eller filmet, står i **Skap › Mine prosjekter**. Søk på navn, eller velg en type. Det som er slettet, ligger under **Papirkurv**: trykk **Gjenopprett**.',
  'project.open': 'Åpne prosjektene',
}
