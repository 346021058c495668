/*
 * Declares what this feature adds to the app: the setup route and its area, the import menu, two
 * connections, help, and the table whose changes concern the lists of runs. Screens, menu and
 * articles are given as functions that import them, so their code loads when they are called for.
 * 'kb-runs' has to stay the first part of the query keys in runsData.
 */
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/intelligence/kb/setup', screen: () => import('./setup/SetupScreen').then((file) => file.SetupScreen) },
  ],
  areas: [
    {
      href: '/intelligence/kb/setup',
      label: text('kb:setup.page', 'Set up Knowledge'),
      permission: 'knowledge',
      permissionLevel: 'contribute',
      instead: '/intelligence/kb',
    },
  ],
  parts: [
    {
      place: 'knowledge add',
      order: 10,
      permission: 'knowledge',
      permissionLevel: 'contribute',
      // Asks for the same right as the setup area: contribute on knowledge.
      part: () => import('./SourcesMenu').then((file) => file.SourcesMenu),
    },
  ],
  connections: [
    {
      service: 'confluence',
      serves: text('nav:confluenceServes', 'Pages from Confluence in the wiki'),
      access: text('nav:confluenceAccess', 'The spaces and pages that you can read'),
    },
    {
      service: 'notion',
      serves: text('nav:notionServes', 'Pages from Notion in the wiki'),
      access: text('nav:notionAccess', 'The pages that you choose there'),
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [{ table: 'kb_ingest_jobs', lists: ['kb-runs', 'kb-ingest-jobs'] }],
})
