import { FolderOpen, LayoutGrid, PenTool } from 'lucide-react'
import { designAddress } from '~/shared/editor/projects/openProjectByType'
import { projectQueries } from '~/modules/create/services/projectChanges'
import { offlineSource } from '~/packages/core/offline/offlineSource'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

const tables = [
  'workspace_design_projects',
  'workspace_document_projects',
  'workspace_website_projects',
  'workspace_newsletter_projects',
  'workspace_photo_projects',
  'spreadsheets',
  'video_projects',
] as const

export default feature({
  routes: [
    { path: '/create', screen: () => import('./start/CreateScreen').then((file) => file.CreateScreen) },
    { path: '/create/projects', screen: () => import('./ProjectsScreen').then((file) => file.ProjectsScreen) },
  ],
  navigation: [
    {
      section: 'create',
      order: 10,
      href: '/create',
      isBasic: true,
      icon: LayoutGrid,
      label: text('nav:start', 'Start'),
      keywords: text('places:start', 'new design document presentation whiteboard video sheet editor'),
      permission: 'create',
    },
    {
      section: 'create',
      order: 20,
      href: '/create/projects',
      isBasic: true,
      icon: FolderOpen,
      label: text('common:create.sidebar.projects.myProjects', 'My Projects'),
      keywords: text('places:myProjects', 'my designs documents folders recent drafts'),
      permission: 'create',
      count: () => import('./ProjectCount').then((file) => file.ProjectCount),
    },
  ],
  tiles: [
    {
      order: 10,
      label: text('nav:create', 'Create'),
      icon: PenTool,
      tone: 'purple',
      href: '/create',
      appId: 'design',
      permission: 'create',
    },
  ],
  live: [
    { table: 'workspace_custom_sizes', lists: ['custom-sizes'] },
    ...tables.map((table) => ({ table, lists: [...projectQueries, 'project-owner'] })),
    { table: 'folders', lists: ['projects-paginated'] },
    { table: 'design_comments', lists: ['project-comments'] },
    { table: 'canvas_design_collaborators', lists: ['design-collaborators'] },
    { table: 'design_notes', lists: ['design-notes'] },
  ],
  offline: [
    offlineSource('projects', async (id) => (await import('./projectsData')).firstProjectsQuery(id)),
    offlineSource('project-counts', async (id) => (await import('./projectsData')).projectCountsQuery(id)),
    offlineSource('recent-projects', async (id) => (await import('./projectsData')).recentProjectsQuery(id)),
  ],
  records: [
    {
      kind: 'design',
      label: text('nav:design', 'Design'),
      icon: PenTool,
      href: designAddress,
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  setup: [
    {
      id: 'design',
      order: 60,
      title: text('common:home.checklist.steps.design.title', 'Make your first design'),
      description: text(
        'common:home.checklist.steps.design.description',
        'Posters, menus, slides and documents start in one place',
      ),
      href: '/create',
      appId: 'design',
      permission: 'create',
      permissionLevel: 'contribute',
    },
  ],
})
