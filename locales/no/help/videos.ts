export default {
  'film.templateTitle': 'Begynn en film fra en mal',
  'film.templateAnswer':
    'Åpne **Maler** i redigeringen og velg en: slipp dine egne filmer på klippene og endre ordene. **Lagre som mal** bak navnet på en film lager en egen. Under **Tillatelser** bestemmer du hva andre kan endre, og publiserer den så.',
  'film.open': 'Begynn på en film',
  'film.captionsTitle': 'Sett undertekster på en film',
  'film.captionsAnswer':
    'Åpne **Undertekster** i redigeringen. **Undertekster fra tale** skriver ned det som sies; der ingen leverandør for tale er koblet til, limer du inn manuset, setter pauser i det og fordeler det over filmen. Klikk på en linje for å rette ord og tider. **Utseende** endrer alle undertekster på en gang.',
  'film.exportTitle': 'Få en film som fil',
  'film.exportAnswer':
    'Velg **Eksporter**, så format, størrelse og kvalitet. Du kan redigere videre: filen viser filmen slik den var da du begynte. Et lite kort viser hvor langt den er kommet, og beholder filen til du lukker det. På telefoner står **Eksporter** bak navnet på filmen.',
  'film.cutTitle': 'Klipp en film',
  'film.cutAnswer':
    'Slipp filmer i redigeringen: De legger seg på rekke på tidslinjen og kan spilles av med en gang, mens de fortsatt lastes opp. **S** deler ved avspillingspunktet, en kant du drar i, trimmer klippet, og et klipp du drar, legger seg mellom to andre. **Mellomrom** spiller av, **J K L** spiller bakover, stopper og spiller fremover, og piltastene går bilde for bilde.',
  'film.moveTitle': 'La noe bevege seg i en film',
  'film.moveAnswer':
    'Velg et klipp. **Animer** lar det komme inn og gå ut. Vil du bestemme selv, trykker du på ruten ved siden av et tall under **Plassering og størrelse**, flytter avspillingspunktet og endrer tallet: Kurven under klippet viser hva som skjer imellom. Dra en flis fra **Overganger** til et kutt for å blande to klipp.',
  'film.slidesTitle': 'Fortell en film i lysbilder',
  'film.slidesAnswer':
    'Velg **Lysbilder** i en tom film. Hvert lysbilde tar imot bilder, filmer og tekster, og varer så lenge som blokken under er bred. Dra lysbildene i en annen rekkefølge, og legg til musikk som spilles under alle.',
}
