export default {
  approvalWanted: '{{subject}} venter på godkjenning fra deg',
  approvalGiven: '{{name}} godkjente {{subject}}',
  approvalRefused: '{{name}} avslo {{subject}}',
  approvalLate: 'Ingen svarte i tide: {{subject}}',
  approvalComment: '{{name}} skrev om {{subject}}',
  approvalAgain: 'Du kan spørre på nytt',
  approvalHolds: 'Det gjelder til {{day}}',
}
