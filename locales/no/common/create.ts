export default {
  'websiteTemplatesPanel.loadStarterKitFailed': '«{{kitName}}» kunne ikke lastes: {{message}}',
  'home.checklist.steps.design.title': 'Lag det første designet',
  'home.checklist.steps.design.description': 'Plakater, menyer, lysbilder og dokumenter begynner på ett sted',
  'assetTracker.noWorkspace': 'Fant ikke noe arbeidsområde å lagre bildet i',
  'create.sidebar.projects.myProjects': 'Mine prosjekter',
  'i18n.versionLoaded': 'Versjon {{number}} er lastet',
  'i18n.savedAsNewVersion': 'Lagret som ny versjon.',
  'fillPicker.title': 'Farge',
  'fillPicker.clear': 'Uten fyll',
  'aiProvider.noImageGenerated': 'Det ble ikke laget noe bilde. Prøv en annen beskrivelse.',
  'aiProvider.videoNoResultUrl': 'Videoen ble laget, men det kom ingen adresse til den',
}
