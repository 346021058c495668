export default {
  filmRecordings: 'Opptak',
  filmRecordingsDesc: 'Foredrag, omvisninger og beskjeder å vise frem',
  filmRecordingsWords: 'film video foredrag beskjed skjerm kamera bibliotek utskrift',
}
