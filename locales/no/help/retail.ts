export default {
  'counter.title': 'Selg ved kassen',
  'counter.answer':
    '1. Åpne **Butikk › Kassapunkt** og tast PIN-en din\n2. Trykk på det som kjøpes, skann det, eller skriv navnet\n3. Trykk på **Betal**, velg det du får, og trykk på **Fullfør salget**\n\nEn del kan betales kontant og resten med kort. **Parker** legger et salg på et bord eller under et navn. Uten nettforbindelse går kontantsalg som før og sendes senere.',
  'counter.open': 'Åpne kassapunktet',
  'till.title': 'Gjør opp kassen',
  'till.answer':
    'Åpne **Butikk › Kasse** og trykk på **Gjør opp kassen**. Tell pengene i skuffen, også vekselpengene, og skriv inn summen. Du ser med en gang hvor mye den avviker fra det som skal være der.\n\nDet du tar ut til melk eller vekslepenger, hører også hjemme der: **Ta ut penger** og **Legg inn penger**.',
  'till.open': 'Åpne Kasse',
}
