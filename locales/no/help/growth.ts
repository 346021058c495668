export default {
  'contact.title': 'Legg til en kontakt',
  'contact.answer':
    '1. Åpne **Kunder › Kontakter** og trykk **Ny kontakt**\n2. Skriv navn og e-postadresse. Er adressen kjent fra før, ser du hvem som har den\n3. Velg firmaet, eller opprett det i det samme feltet\n\nAlt annet fyller du ut på siden til kontakten: klikk på en verdi og skriv.',
  'contact.open': 'Ny kontakt',
  'contacts.title': 'Finn og filtrer kontakter',
  'contacts.answer':
    'Åpne **Kunder › Kontakter**. Søk på navn eller adresse, og gjør listen kortere med **Filter**. Adressen til siden husker søk og filtre: kopier den, og en kollega ser den samme listen.',
  'contacts.open': 'Åpne kontaktene',
  'company.title': 'Legg til et firma',
  'company.answer':
    '1. Åpne **Kunder › Firmaer** og trykk **Nytt firma**\n2. Skriv navnet og nettstedet, hvis det finnes. Et firma med samme nettsted vises før det blir to av det\n\nSiden til firmaet samler så personene og alt som skjer med dem.',
  'company.open': 'Nytt firma',
  'deal.title': 'Hold en avtale oppdatert',
  'deal.answer':
    '**Kunder › Avtaler** viser hva dere kan selge, hvor langt hvert salg er kommet, og hva det er verdt.\n\n- **Ny avtale** spør etter et navn, kunden, verdien og dagen den skal være i havn\n- Dra kortet til en annen fase, eller velg **Flytt til** i menyen på kortet\n- Klikk på en verdi på siden til avtalen for å endre den\n- En avtale som er forsinket, blir merket, så ingen glemmer å spørre',
  'deal.open': 'Ny avtale',
  'sequence.title': 'La oppfølgingen gå av seg selv',
  'sequence.answer':
    '1. Åpne **Kunder › Kampanjer › Sekvenser** og trykk **Ny sekvens**\n2. Velg listen som starter den, og postboksen\n3. Skriv e-postene, og hvor lenge hver av dem venter etter den forrige\n4. Trykk **Aktiver**. Du leser først hvem den vil nå\n\nIngen får en e-post to ganger. Den som melder seg av, får ingenting mer.',
  'sequence.open': 'Ny sekvens',
  'campaign.title': 'Skriv til mange kunder på én gang',
  'campaign.answer':
    '1. Åpne **Kunder › Kampanjer** og trykk **Ny kampanje**\n2. Velg et segment, eller personer én etter én\n3. Skriv emne og tekst. **Sett inn felt** legger inn navnet til hver leser\n4. Trykk **Send …**. Du ser hvor mange som får den, og hvem som ikke får den og hvorfor\n\nAlle får sin egen e-post. Den som har meldt seg av, får ingen, heller ikke etter en ny import.',
  'campaign.open': 'Ny kampanje',
  'contracts.title': 'Ta vare på kontraktene med en kunde',
  'contracts.answer':
    '1. Åpne firmaet og velg **Kontrakter**\n2. Slipp det signerte dokumentet der. Datoer, verdi og vilkår leses fra det\n3. Fjern kryssene for det du ikke vil ha med, trykk **Før inn i skjemaet** og rett det som er feil\n\nEn kontrakt som begynner rundt slutten av en annen, fornyer den. Raden viser da hvor mye verdien har endret seg.',
  'contracts.open': 'Åpne firmaene',
  'intake.title': 'Lag avtaler av e-post',
  'intake.answer':
    'E-post til salgsadressen som ligner en forespørsel, venter i **Kunder › Forespørsler**, med hvor sikkert det er.\n\n- **Lag en avtale** legger også til kontakten og firmaet, og fører e-posten inn i historikken deres\n- **Avvis** spør om grunnen. Du finner den igjen under **Avvist**\n\nVelg adressen i **Innstillinger › E-post for avdelinger**.',
  'intake.open': 'Åpne forespørslene',
}
