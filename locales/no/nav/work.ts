export default {
  work: 'Arbeid',
  projects: 'Prosjekter',
  project: 'Prosjekt',
}
