import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  title: 'Varsler',
  text: 'Hva teamet får høre om. Alle velger i sine egne innstillinger hvor det når dem.',
  failed: 'Innstillingene kunne ikke lastes',
  noWorkspace: 'Intet arbeidsområde',
  saved: 'Varslingsinnstillingene er lagret',
  notSaved: 'Innstillingene kunne ikke lagres',
  newLead: 'Nytt emne',
  shopOrder: 'Bestilling i en butikk',
  shopOrderHelp: 'Til den som laget butikken, og de som styrer kundene',
  newLeadHelp: 'Til den som følger opp kontakten, og de som styrer kundene',
  assigned: 'Noen får en avtale',
  assignedHelp: 'Til den nye eieren',
  won: 'Avtale vunnet',
  wonHelp: 'Til eieren, og de som styrer kundene',
  lost: 'Avtale tapt',
  lostHelp: 'Til eieren, og de som styrer kundene',
  atRisk: 'Kunde på vei bort',
  atRiskHelp: 'Når analysen finner at noen kan forsvinne',
  intake: 'Ny forespørsel på e-post',
  intakeHelp: 'Til de som styrer kundene',
})
