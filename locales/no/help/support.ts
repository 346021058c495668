export default {
  'webforms.title': 'Sett et skjema på nettstedet ditt',
  'webforms.answer': `1. Åpne **Kunder › Skjemaer** og trykk på **Nytt skjema**
2. Legg til felt og dra dem i rekkefølge. Klikk på et felt for å bestemme hva det spør om
3. Trykk på **Publiser**. Under **Del** finner du adressen og koden til nettstedet ditt

Det folk sender, står under **Svar**. Ett klikk lager en sak av det. Vil du la én kunde beskrive en jobb, trykker du på **+** ved **Jobbforespørsler** på en handel eller kontakt.`,
  'webforms.open': 'Åpne Skjemaer',
  'webchat.title': 'Svar besøkende på nettstedet i en chat',
  'webchat.answer': `1. Åpne **Intelligens › Agenter**, trykk på **Ny bot** og velg mappene den svarer fra. Kunder får bare vite det som er åpent for alle
2. Under **På nettstedet ditt** skriver du hvilke nettsteder som kan vise chatten, og limer inn koden der

Pågående chatter står øverst. Åpne en og trykk på **Ta over** for å svare selv. Etterpå gir du den tilbake til KI.`,
  'webchat.open': 'Åpne Agenter',
}
