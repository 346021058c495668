export default {
  'photo.importTitle': 'Åpne PSD-, PDF- og SVG-filer med lagene sine',
  'photo.importAnswer':
    'Slipp filen på bildet, eller velg **Importer** i menyen bak navnet. **Som lag** beholder grupper, tekster, former og masker som de var; **Som ett bilde** går raskere. Det som ikke kunne bli med, får du vite etterpå, og ett steg tilbake tar alt bort igjen.',
  'photo.penTitle': 'Tegn baner, og slå sammen former',
  'photo.penAnswer':
    'Trykk **P** for pennen. Hvert klikk setter et hjørne, drar du, bøyes linjen, og et klikk på det første punktet lukker banen. Gjør den til et utvalg, en form eller en maske i linjen nederst. Er en form valgt, flytter pennen punktene i den. For å slå sammen former eller kutte én ut av en annen velger du dem og åpner **Kombiner**.',
  'photo.selectTitle': 'Velg en del av et bilde',
  'photo.selectAnswer':
    'Trykk **W** og klikk på en farge, **M** for et rektangel eller **L** for å tegne rundt noe. Et langt trykk på et verktøy viser de beslektede. Shift legger til, Alt trekker fra. Alt du gjør etterpå holder seg til utvalget: maling, **Delete**, en maske, en justering. Esc avslutter det.',
  'photo.paintTitle': 'Mal på et bilde, og retusjer det',
  'photo.paintAnswer':
    'Velg et bilde i listen over lag, og trykk **B** for penselen eller **E** for viskelæret; **[** og **]** endrer størrelsen. Reparasjonspenselen tar bort det du maler over. For klonestempelet holder du Alt og klikker først på det som skal kopieres. Effektpenselen endrer ingen piksler: **Visk ut** tar effekten bort igjen.',
  'photo.open': 'Åpne et foto',
  'photo.layersTitle': 'Bygg opp et foto i lag',
  'photo.layersAnswer':
    'Slipp bilder på fotoet, lim dem inn, eller hent dem fra **Bilder**. Hvert bilde blir et lag i listen på siden, der du kan skjule, låse, gi nytt navn og dra det. Velg flere og trykk **⌘G** for å gruppere dem; en gruppe kan stille innholdet på rekke.',
  'photo.blendTitle': 'Bland lag, og klipp ett til et annet',
  'photo.blendAnswer':
    'Velg et lag. Blandingsmodus og dekkevne står over listen med lag: gå gjennom modusene med piltastene, så vises de med en gang. **Klipp til laget under** viser et lag bare der det under er.',
  'photo.exportTitle': 'Lagre et foto som fil',
  'photo.exportAnswer':
    '**Eksporter** lagrer en PNG eller WebP med gjennomsiktighet, eller en JPEG med 300 dpi til papir. Velg størrelse og kvalitet, og se hvor stor filen blir. I **Mine prosjekter** lagrer menyen til fotoet det i sin egen størrelse.',
  'photo.textTitle': 'Skriv på et bilde',
  'photo.textAnswer':
    'Trykk **T** og klikk der teksten skal begynne. Dobbeltklikk for å skrive i den igjen, og Esc for å gå ut. Merk enkeltord for å gi dem en annen skrift, farge eller størrelse. **Bøy** lar hele teksten følge en bue eller bølge som et flagg.',
  'photo.cropTitle': 'Beskjær et bilde, eller ett lag i det',
  'photo.cropAnswer':
    'Ta **Beskjær**, velg proporsjoner eller skriv størrelsen, og trykk Enter. Esc lar alt være som det var. Med **Lag** beskjæres bare det valgte laget: **Tilbakestill beskjæring** i egenskapene henter fram igjen det som ble kuttet, når du vil.',
  'photo.adjustTitle': 'Rett opp fargene i et bilde',
  'photo.adjustAnswer':
    'Åpne **Juster** og velg hva du vil endre. Det blir et lag som virker på alt under seg, eller med **Bare laget under** på ett lag. Bryteren viser forskjellen. Dobbeltklikk på navnet til en glidebryter for å få tilbake den første verdien.',
  'photo.gridTitle': 'Plasser ting etter kolonner og rader',
  'photo.gridAnswer':
    'Velg ingen lag, og legg til et rutenett under **Rutenett**. Det du drar, fester seg da til kolonnene og radene, og en ny tekst fyller nærmeste kolonne. **Fest til** sier hva ting fester seg til, om noe.',
  'photo.mockupTitle': 'Legg et design på noe i et foto',
  'photo.mockupAnswer':
    'Marker flaten med tryllestaven, trykk på **Tilpass design** og velg designet. Dra i hjørnene, og velg **Bruk**. Det blir et lag som du kan redigere igjen, og som tilbyr **Oppdater** når designet er endret. **Smart fjerning** lar det som er rundt en markering, ta plassen dens.',
}
