export default {
  'film.open': 'Begynn på en film',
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
