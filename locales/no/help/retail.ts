export default {
  'counter.title': 'Selg ved kassen',
  'counter.answer':
    '1. Åpne **Butikk › Kassapunkt** og tast PIN-en din\n2. Trykk på det som kjøpes, skann det, eller skriv navnet\n3. Trykk på **Betal**, velg det du får, og trykk på **Fullfør salget**\n\nEn del kan betales kontant og resten med kort. **Parker** legger et salg på et bord eller under et navn. Uten nettforbindelse går kontantsalg som før og sendes senere.',
  'counter.open': 'Åpne kassapunktet',
  'till.title': 'Gjør opp kassen',
  'till.answer':
    'Åpne **Butikk › Kasse** og trykk på **Gjør opp kassen**. Tell pengene i skuffen, også vekselpengene, og skriv inn summen. Du ser med en gang hvor mye den avviker fra det som skal være der.\n\nDet du tar ut til melk eller vekslepenger, hører også hjemme der: **Ta ut penger** og **Legg inn penger**.',
  'till.open': 'Åpne Kasse',
  'shopStock.title': 'Hold butikkens lager riktig',
  'shopStock.answer':
    'Åpne **Butikk › Lager**. **Snart tomt** viser hva du bør bestille. Klikk på en vare for å rette antallet: det som selges i mellomtiden, forblir trukket fra.\n\nUnder **Innkjøpsordrer** noterer du det du bestiller. Når det kommer, legger **Legg på lager** alt inn på én gang.',
  'shopStock.open': 'Åpne lageret',
  'shopStock.orders': 'Åpne innkjøpsordrer',
  'shopRefund.title': 'Refunder en betaling i butikken',
  'shopRefund.answer':
    'Åpne **Butikk › Rapporter › Betalinger**, velg perioden, og **Refunder …** i menyen til betalingen. Kontanter tas ut av den åpne kassen. Det som ble betalt med kort ved kassen, gir du også tilbake på kortterminalen.',
  'shopRefund.open': 'Åpne betalinger',
  'guestOrders.title': 'La gjestene bestille fra telefonen',
  'guestOrders.answer':
    '1. Åpne **Butikk › Bestilling på nett** og trykk på **Sett opp butikken din**\n2. Gå gjennom stegene. Du kan stoppe etter hvert av dem og fortsette senere\n3. Skriv ut kodene til bordene, og trykk på **Åpne butikken**\n\nDet gjestene bestiller, ringer på kjøkkenet. Med Stripe tilkoblet betaler de med en gang, ellers på stedet. Priser, åpningstider og tilbud følger klokken på stedet.',
  'guestOrders.open': 'Åpne Bestilling på nett',
  'tableBooking.title': 'Bestill et bord for en gjest',
  'tableBooking.answer':
    'Åpne **Butikk › Bordbestilling** og skriv det gjesten ber om, som «fire i morgen klokken åtte, Nordhem Living». Trykk på et av bordene som er ledige. «Avbestill Nordhem» viser bestillingene du kan trykke på.\n\nGjester som venter ved døren, står under **Kø**. Trykk på **Kall opp**, så får de en tekstmelding.',
  'tableBooking.open': 'Åpne Bordbestilling',
}
