export default {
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
}
