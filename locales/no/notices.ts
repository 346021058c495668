/** What news say, and the mails that tell of them. Each module has a file of its own. */
const ofModules = import.meta.glob<Record<string, string>>('./notices/*.ts', { eager: true, import: 'default' })

const notices: Record<string, string> = {
  optional: 'Valgfritt',
  mailMore: '{{title}}, og {{number}} til',
  mailChoice: 'Hvilke e-poster du får, velger du under Innstillinger › Varsler.',
  mailOpen: 'Åpne Nytt siden sist',
  mailOpenChat: 'Åpne chatten',
  selfReport: '{{name}} har skrevet en rapport om arbeidet sitt',
  detailsReviewed: '{{name}} har gått gjennom opplysningene sine',
}

export default Object.assign(notices, ...Object.values(ofModules)) as Record<string, string>
