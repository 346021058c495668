export default {
  'An asset lasts a hundred years at most': 'En eiendel varer i høyst hundre år',
  'This can begin ten years ago at most': 'Dette kan tidligst ha begynt for ti år siden',
  'A bank account needs a name': 'En bankkonto må ha et navn',
  'A bill is approved, paid and voided by its own steps': 'En regning godkjennes, betales og annulleres i egne trinn',
  'A bill is made by its own step': 'En regning lages i et eget trinn',
  'A reversed entry stays as it is': 'En tilbakeført postering kan ikke endres',
  'A supplier needs a name': 'En leverandør må ha et navn',
  'Add at least one line item before sending — the invoice total is $0.':
    'Legg til minst én linje før du sender – fakturasummen er null.',
  'An account cannot stand below itself': 'En konto kan ikke ligge under seg selv',
  'An asset is disposed of after its purchase, for no less than nothing':
    'Et anleggsmiddel må avhendes etter kjøpsdatoen, og beløpet kan ikke være negativt',
  'An asset needs a name': 'Et anleggsmiddel må ha et navn',
  'An entry needs a day': 'En postering må ha en dato',
  'An entry needs an amount': 'En postering må ha et beløp',
  'Debit and credit differ by {{a}}': 'Det er en differanse på {{a}} mellom debet og kredit',
  'Disposing of an asset has its own step, and closes it':
    'Et anleggsmiddel avhendes i et eget trinn, som avslutter det',
  'Failed to fetch rates from Frankfurter API': 'Valutakursene kunne ikke hentes',
  'More than that has been used already': 'Det er allerede trukket fra mer enn dette',
  'No bills selected': 'Ingen regninger er valgt',
  'This invoice is voided. Nothing is owed for it': 'Fakturaen er annullert. Det er ingenting å betale på den',
  'A credit note cannot be changed. Delete it, and write a new one':
    'En kreditnota forblir som den er. Slett den, og krediter på nytt',
  'Nothing is left of this credit': 'Det er ingenting igjen av denne kreditten',
  'Nothing is owed for this invoice': 'Det gjenstår ingenting å betale på denne fakturaen',
  'There is nothing left to pay for this invoice': 'Det gjenstår ingenting å betale på denne fakturaen',
  'One amount at the bank paid this together with others. Undo its match first':
    'Ett beløp i banken betalte dette sammen med andre. Angre avstemmingen av det først',
  'Only an approved bill can be paid': 'Bare en godkjent regning kan betales',
  "Part of this invoice is paid or credited already. It keeps its currency, and can't come to less than that":
    'En del av denne fakturaen er allerede betalt eller kreditert. Valutaen kan ikke endres, og summen kan ikke bli lavere enn det',
  'Postings need this account': 'Denne kontoen brukes til posteringer',
  'Details for the bill are missing. Fill them in first': 'Det mangler opplysninger til regningen. Fyll dem inn først',
  'Stripe asks for another amount than this invoice. Check the taxes and discounts there':
    'Stripe ber om et annet beløp enn denne fakturaen. Kontroller avgifter og rabatter der',
  'Stripe could not answer. Try again in a few minutes': 'Stripe kunne ikke svare. Prøv igjen om noen minutter',
  'Stripe no longer accepts the key. Connect it again': 'Stripe godtar ikke nøkkelen lenger. Koble til på nytt',
  'The bank and this entry differ by {{a}}': 'Det er en differanse på {{a}} mellom banken og posteringen',
  'The key may not do this at Stripe. Give it access there, or connect another one':
    'Nøkkelen har ikke lov til dette hos Stripe. Gi den tilgang der, eller koble til en annen',
  'The lines of this account are in {{a}}': 'Linjene på denne kontoen er i {{a}}',
  'There are opening balances already': 'Det finnes allerede åpningsbalanser',
  'There is no such region': 'Det finnes ingen kontoplan for dette området',
  'There is no depreciation left to post for {{a}}': 'Det er ingen avskrivning igjen å føre for {{a}}',
  'There is no exchange rate for {{a}} on {{b}}': 'Det finnes ingen valutakurs for {{a}} den {{b}}',
  'There is no such account': 'Kontoen finnes ikke',
  'These bills are in another run, or need no payment: {{a}}':
    'Disse regningene er med i en annen betalingskjøring, eller skal ikke betales: {{a}}',
  'This account is not connected with Wise': 'Denne kontoen er ikke koblet til Wise',
  'This amount is matched with the bank. Undo the match first':
    'Dette beløpet er avstemt med banken. Angre avstemmingen først',
  'This bill is closed': 'Denne regningen er avsluttet',
  'This bill is paid or closed, and stays as it is': 'Regningen er betalt eller avsluttet og kan ikke endres',
  'This bill is in a payment run, and cannot be changed': 'Regningen er med i en betalingskjøring og kan ikke endres',
  'No service for exchange rates is connected': 'Ingen tjeneste for valutakurser er satt opp',
  'This credit is for another company, customer or currency':
    'Denne kreditten gjelder et annet firma, en annen kunde eller en annen valuta',
  'This customer has no email address. Add one (or link a CRM contact) before sending.':
    'Denne kunden har ingen e-postadresse. Legg til en, eller knytt til en kontakt, før du sender.',
  'This entry moves no money of the bank account, or is matched already':
    'Denne posteringen flytter ingen penger på bankkontoen, eller er allerede avstemt',
  'This file belongs to another workspace': 'Denne filen hører til et annet arbeidsområde',
  'This invoice is closed. Duplicate it to begin another':
    'Denne fakturaen er avsluttet. Dupliser den for å begynne på en ny',
  'This invoice is no longer a draft': 'Fakturaen er ikke lenger et utkast',
  'This invoice is voided': 'Denne fakturaen er annullert',
  'This invoice no longer exists': 'Denne fakturaen finnes ikke lenger',
  'This is not a Wise key': 'Dette er ikke en nøkkel fra Wise',
  'This key may not read statements at Wise': 'Denne nøkkelen har ikke lov til å lese kontoutskrifter hos Wise',
  'This line is matched already': 'Denne linjen er allerede avstemt',
  'This profile holds no {{a}} at Wise': 'Denne profilen har ikke {{a}} hos Wise',
  'This quote became an invoice. Duplicate it to begin another':
    'Dette tilbudet ble til en faktura. Dupliser det for å begynne på et nytt',
  'Too many documents. Try again in an hour': 'For mange dokumenter. Prøv igjen om en time',
  'Too many searches. Try again in an hour': 'For mange søk. Prøv igjen om en time',
  'Wise could not answer. Try again in a few minutes': 'Wise kunne ikke svare. Prøv igjen om noen minutter',
  'Wise does not know this key. Copy it again from your Wise account':
    'Wise kjenner ikke denne nøkkelen. Kopier den på nytt fra Wise-kontoen din',
  'Xero refused to answer ({{a}})': 'Xero nektet å svare ({{a}})',
  'You may not keep the books of this workspace': 'Du kan ikke føre regnskapet til dette arbeidsområdet',
  'You may not number documents of this workspace': 'Du kan ikke nummerere dokumenter i dette arbeidsområdet',
  'You may not send this invoice': 'Du kan ikke sende denne fakturaen',
  'You may not write invoices in this workspace': 'Du kan ikke skrive fakturaer i dette arbeidsområdet',
  'Part of this invoice is paid. Correct it by a credit note':
    'En del av fakturaen er betalt. Rett den med en kreditnota',
  'That is more than the invoice comes to, less what was credited before':
    'Det er mer enn fakturasummen minus det som er kreditert før',
  'An invoice is paid by its payments': 'En faktura betales gjennom innbetalingene',
  'Another payment came in the meantime': 'Det kom en annen betaling i mellomtiden',
  'That is more than is owed for this invoice': 'Det er mer enn det som skyldes på denne fakturaen',
  'The parts do not add up to the amount of the line': 'Delene utgjør ikke beløpet på linjen',
  'Less is owed by now. Open it again': 'Det skyldes mindre nå. Åpne den på nytt',
  'Match record not found': 'Fant ikke avstemmingen',
  'Some lines of this statement are matched. Undo that first':
    'Noen linjer i denne utskriften er avstemt. Angre det først',
  'The books have changed in the meantime': 'Regnskapet er endret i mellomtiden',
  'This expense is in the books. Reverse its entry first': 'Utlegget er bokført. Reverser bilaget først',
  'This expense is in the books already': 'Utlegget er allerede bokført',
  'This invoice is closed': 'Fakturaen er avsluttet',
  'Nobody has accepted this quote yet': 'Ingen har godtatt dette tilbudet ennå',
  'Payments to the platform are not set up': 'Betaling til plattformen er ikke satt opp',
}
