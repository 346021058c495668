export default {
  'photo.open': 'Åpne et foto',
  'photo.layersTitle': 'Bygg opp et foto i lag',
  'photo.layersAnswer':
    'Slipp bilder på fotoet, lim dem inn, eller hent dem fra **Bilder**. Hvert bilde blir et lag i listen på siden, der du kan skjule, låse, gi nytt navn og dra det. Velg flere og trykk **⌘G** for å gruppere dem; en gruppe kan stille innholdet på rekke.',
  'photo.blendTitle': 'Bland lag, og klipp ett til et annet',
  'photo.blendAnswer':
    'Velg et lag. Blandingsmodus og dekkevne står over listen med lag: gå gjennom modusene med piltastene, så vises de med en gang. **Klipp til laget under** viser et lag bare der det under er.',
  'photo.exportTitle': 'Lagre et foto som fil',
  'photo.exportAnswer':
    '**Eksporter** lagrer en PNG med gjennomsiktighet, eller en JPEG med 300 dpi til papir. Begge har samme størrelse som fotoet. I **Mine prosjekter** ligger det samme i menyen til fotoet.',
}
