export default {
  aiGateway: 'KI-portal',
  gatewayDashboard: 'Oversikt',
  gatewayPlayground: 'Prøverom',
  gatewayPlaygroundWords: 'chat tale utskrift vektorer sang bunke stemmeagent modeller',
  gatewayJobs: 'Jobber',
  gatewayUsage: 'Bruk',
  gatewaySettings: 'Innstillinger',
  gatewaySettingsWords: 'tjenestetoken apper modeller',
  gatewayPolicy: 'Regler for portalen',
  gatewayMigration: 'Flytting fra Vertex',
}
