export default {
  events: 'Arrangementer',
  eventsDesc: 'Gjestene legger ut bilder fra mobilen',
  eventsWords: 'fest konferanse bildevegg gjester direkte gjestebok avstemninger',
  joinEvent: 'Bli med på et arrangement',
}
