export default {
  'services.instagram': 'Svar til kunder som skriver der',
  'services.instagramAccess': 'Sender svarene dine på meldinger fra kunder',
}
