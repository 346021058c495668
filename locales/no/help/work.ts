export default {
  'okrs.title': 'Sett mål for et kvartal',
  'okrs.answer': `**Hjem › OKR** viser hva dere vil oppnå i et kvartal.

- Trykk **Nytt mål** og skriv hvordan dere vil merke at det er nådd
- Si for hvert nøkkelresultat om det er i rute
- Åpne et nøkkelresultat for å koble til prosjektene som bidrar. Det som er i fare, vises da i **Mitt arbeid**`,
  'okrs.open': 'Åpne OKR',
  'projects.open': 'Åpne prosjektene',
  'projects.title': 'Planlegg arbeid i prosjekter',
  'projects.answer': `**Hjem › Prosjekter** viser ett prosjekt om gangen. Pilen ved siden av navnet fører til de andre, og lager et nytt.

- Skriv en tittel på den siste linjen i en kolonne og trykk Enter. Den neste kan følge med en gang
- Dra oppgaver til en annen kolonne eller rekkefølge, eller trykk mellomrom og piltastene
- Klikk på en oppgave for å si hvem som gjør den og til når, hva den venter på, og for å snakke om den
- Merk flere med Ctrl eller Shift, og trykk Delete`,
  'privateProjects.title': 'Hold et prosjekt for noen få',
  'privateProjects.answer': `Åpne prosjektet, velg **Rediger prosjekt** ved siden av navnet, og slå på **Privat prosjekt**. Nevn personene og gruppene som kan åpne det; for kolleger som ikke er med ennå, skriver du e-postadressen.

Ingen andre finner prosjektet eller oppgavene i det, heller ikke ved å søke.`,
  'taskStatuses.title': 'Velg statusene som oppgaver går gjennom',
  'taskStatuses.answer': `**Innstillinger › Prosjekter og oppgaver** viser arbeidsflytene med statusene deres. Legg til en status mellom to andre, si at den avslutter en oppgave, eller at oppgaver må godkjennes for å komme dit. Når du sletter en, velger du hvor oppgavene skal.`,
  'taskStatuses.open': 'Åpne arbeidsflytene',
  'requests.title': 'Be kolleger om noe',
  'requests.answer': `**Hjem › Forespørsler** er stedet der folk ber hverandre om arbeid. Trykk **Ny forespørsel**, velg hva det gjelder, og si hva du trenger. Den går til lederen din hvis du ikke velger noen andre, og du ser når du får svar.

- Trykk **Ta den selv** for å ta en forespørsel; den som spurte, får vite det
- **Lag en oppgave** planlegger den i et prosjekt. De to fører til hverandre
- Under **Mine** følger du det du har bedt om`,
  'requests.open': 'Åpne forespørslene',
  'automations.open': 'Åpne automatiseringene',
  'automations.title': 'La rutinearbeid gå av seg selv',
  'automations.answer': `**Hjem › Automatiseringer** viser det arbeidsområdet lar gå av seg selv.

- Velg **Ny automatisering**, så hva den venter på, og under det hva den gjør. Linjen over stegene sier hva som mangler
- Lagre den og slå den på. Stegene har dine rettigheter: de når ingenting som er stengt for deg
- **Kjøringer** viser hva hvert steg gjorde. «Betingelsene var ikke oppfylt» er ingen feil
- En automatisering som starter seg selv om og om igjen, blir stoppet, og du får vite det`,
  'guards.title': 'Be om godkjenning før filer deles',
  'guards.answer': `Start en automatisering med **Noen vil dele en fil**, legg til **Be om godkjenning**, og si hvem som bestemmer. Fra da av må alle spørre, også om sine egne filer.`,
}
