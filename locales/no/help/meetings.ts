export default {
  'meeting.title': 'Planlegg et møte',
  'meeting.answer':
    '1. Åpne **Kalender** og dra over tiden, eller trykk på **+** i topplinjen og velg **Møte**\n2. Legg til gjestene. Du ser hvem som er ledig, og **Ledige tider** foreslår timer som passer for alle\n3. Trykk på **Lag hendelse**. Kolleger finner den i **Nytt**, alle andre får en e-post\n\nDra møtet for å flytte det, eller klikk på det for å endre eller slette det. Gjestene får beskjed.',
  'meeting.open': 'Nytt møte',
  'call.title': 'Møt andre med bilde og lyd',
  'call.answer':
    '1. Trykk **Bli med** på et møte i kalenderen, eller kameraet øverst i en samtale for å møtes med en gang\n2. Se hvordan du ser ut og høres ut, og trykk **Bli med**\n3. De som ikke har konto, åpner samme lenke, skriver navnet sitt og venter til du slipper dem inn\n\n**M** slår av mikrofonen. Gå gjerne til en annen side mens dere snakker: samtalen blir med i et lite vindu. Sier nettleseren nei til kameraet, kan du gi tilgang ved siden av adressen til siden.',
  'call.open': 'Åpne chatten',
  'huddle.title': 'Snakk sammen med en gang i en småprat',
  'huddle.answer':
    '1. Åpne en samtale i **Chat** og trykk på hodetelefonene øverst\n2. Kolleger ser det der og blir med med ett trykk\n3. Gå gjerne til en annen side: småpraten blir med i chatten ved siden av og i det lille vinduet\n\nEtterpå står det i samtalen hvor lenge den varte.',
  'huddle.open': 'Start en småprat',
  'webinar.title': 'Hold et webinar',
  'webinar.answer':
    '1. Planlegg et møte, velg **Videomøte** og formatet **Webinar**\n2. Send **lenken for seere** til alle som skal se på. De trenger ingen konto\n3. Bli med når det er tid, og trykk på **Gå direkte**\n\nSeere bare ser på. Den som kommer tidlig, leser når det begynner.',
  'webinar.open': 'Åpne Møter',
  'notes.title': 'Ta opp en samtale og les hva som ble lovet',
  'bots.title': 'Få et møte et annet sted tatt opp, og del notatene',
  'bots.answer':
    '1. Åpne **Møtenotater**. Slå på **Ta opp** ved et møte, eller lim inn lenken og trykk på **Send**\n2. **Ta alltid opp** gjør det for en type møter for godt\n3. Når opptaket er der, trykker du på **Del**: nevn kolleger, lim inn adresser, eller lag en lenke med passord og siste dag',
  'notes.answer':
    '1. Åpne **Møtenotater** og trykk på **Ta opp**. Velg samtalen, skjermen, eller skjerm og kamera\n2. Arbeid videre: linjen nederst viser tid og lydnivå, og ordene etter hvert. **Stopp** lagrer alt\n3. Åpne opptaket for å lese det, hør en setning ved å klikke på den, og kryss av det som ble lovet\n\nI et møte trykker du på **KI-notater**. Alle der leser at det tas opp, og finner notatene etterpå. Filer du har fra før, legger du inn med **Last opp**.',
  'notes.open': 'Åpne Møtenotater',
}
