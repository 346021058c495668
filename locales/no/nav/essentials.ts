export default {
  myWork: 'Mitt arbeid',
  approvals: 'Godkjenninger',
  approval: 'Godkjenning',
  task: 'Oppgave',
  newTask: 'Ny oppgave',
  showHelp: 'Vis hjelpen',
  openLearning: 'Åpne læringssenteret',
  reportProblem: 'Meld fra om et problem',
  suggestFeature: 'Foreslå en funksjon',
}
