export default {
  'Either contact_id or company_id is required': 'Velg en kontakt eller et selskap',
  'Say what is sold: a line has a price and no words': 'Si hva som selges: En linje har en pris, men ingen tekst',
  'You may not send this quote': 'Du kan ikke sende dette tilbudet',
  'This quote is accepted already': 'Dette tilbudet er allerede godtatt',
  'This quote has changed since you opened it. Read it again before you send it':
    'Dette tilbudet er endret siden du åpnet det. Les det på nytt før du sender det',
  'Cannot send a $0 document — add line items with a non-zero total, or mark it as a non-revenue draft.':
    'Et dokument på 0 kan ikke sendes. Legg til linjer med en pris.',
  'Set a due/expiry date before sending.': 'Velg en siste dag før du sender.',
  'This customer no longer exists': 'Kunden finnes ikke',
  'This customer has not been analyzed yet': 'Kunden er ikke analysert ennå',
  'A proposal becomes {{a}} by itself': 'Et tilbud blir {{a}} av seg selv',
  'AI is not available here yet, so nothing can be rewritten':
    'KI er ikke tilgjengelig her ennå, så ingenting kan skrives om',
  'Nobody would get this proposal. Add a contact with an email address, or type one':
    'Tilbudet har ingen mottaker. Legg til en kontakt med e-postadresse, eller skriv inn en adresse',
  'Only different companies that are still here can be merged':
    'Bare ulike firmaer som fortsatt finnes her, kan slås sammen',
  'Open the link in your own email to answer': 'Åpne lenken i din egen e-post for å svare',
  'Open the link in your own email to sign': 'Åpne lenken i din egen e-post for å signere',
  'Somebody else has booked this time. Choose another one': 'Noen andre har tatt dette tidspunktet. Velg et annet',
  'Many people are booking right now. Try again in an hour': 'Mange bestiller akkurat nå. Prøv igjen om en time',
  'You have several bookings here already. Ask by email for more':
    'Du har flere bestillinger her allerede. Be om flere på e-post',
  'Many bookings came from your network today. Ask by email for more':
    'Det kom mange bestillinger fra nettverket ditt i dag. Be om flere på e-post',
  'Somebody has just taken this time. Choose another one': 'Noen har nettopp tatt dette tidspunktet. Velg et annet',
  'The AI gave no usable answer. Try again': 'KI ga ikke noe svar som kunne brukes',
  'The key may not read this at {{a}}. Give it access there, or connect another one.':
    'Nøkkelen har ikke lov til å lese dette hos {{a}}. Gi den tilgang der, eller koble til en annen.',
  'There is no address to write to': 'Det mangler en adresse å skrive til',
  'This deal no longer exists': 'Avtalen finnes ikke',
  'This import no longer exists': 'Importen finnes ikke',
  'This payment link exists already. Switch it off in the list and make another one':
    'Denne betalingslenken finnes allerede. Slå den av i listen og lag en ny',
  'This proposal has changed since you opened it. Load the page again and read it':
    'Dette tilbudet er endret siden du åpnet det. Last siden på nytt og les det',
  'This proposal is no longer valid. Choose a later day': 'Dette tilbudet gjelder ikke lenger. Velg en senere dag',
  'This proposal is signed. Nobody can change it any more': 'Tilbudet er signert og kan ikke endres lenger',
  'This proposal no longer exists': 'Dette tilbudet finnes ikke lenger',
  'This proposal was sent. Take it back to change it': 'Dette tilbudet er sendt. Trekk det tilbake for å endre det',
  'Too many emails. Wait a minute': 'For mange e-poster. Vent et minutt',
  'You may not cancel this booking': 'Du kan ikke avbestille denne timen',
  'You may not change the customers of this workspace': 'Du kan ikke endre kundene i dette arbeidsområdet',
  'You may not change this payment link': 'Du kan ikke endre denne betalingslenken',
  'You may not make payment links in this workspace': 'Du kan ikke lage betalingslenker i dette arbeidsområdet',
  'You may not replace the templates of this workspace': 'Du kan ikke bytte ut malene i dette arbeidsområdet',
  '{{a}} does not answer. Try again in a few minutes.': '{{a}} svarer ikke. Prøv igjen om noen minutter.',
  '{{a}} could not answer. Try again in a few minutes.': '{{a}} kunne ikke svare. Prøv igjen om noen minutter.',
  '{{a}} no longer accepts the key. Connect it again.': '{{a}} godtar ikke nøkkelen lenger. Koble til på nytt.',
  'This company has no website yet': 'Dette firmaet har ikke noe nettsted ennå',
  'This website has no valid address': 'Adressen til dette nettstedet er ikke gyldig',
  'The other site leads in a circle': 'Det andre nettstedet sender oss i ring',
  'Too many companies. Try again in an hour': 'For mange firmaer. Prøv igjen om en time',
}
