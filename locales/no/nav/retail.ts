export default {
  retail: 'Butikk',
  counter: 'Kassapunkt',
  tables: 'Bord',
  kitchen: 'Kjøkken',
  manageShop: 'Administrer',
  shopMenu: 'Meny',
  loyalty: 'Kundeklubb',
  staffRoster: 'Vaktplan',
  till: 'Kasse',
}
