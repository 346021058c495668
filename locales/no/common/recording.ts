export default {
  'videoRecorder.discardConfirm':
    'Opptaket er ikke lagret ennå. Lukker du nå, er det borte for godt. Vil du forkaste det?',
}
