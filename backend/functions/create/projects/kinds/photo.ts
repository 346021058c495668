/*
 * Describes photo projects, which have pages and two content columns.
 */
import type { KindOfProject } from '~/backend/functions/create/projects/projectKinds'

const photo: KindOfProject = {
  table: 'workspace_photo_projects',
  contentColumns: ['content', 'pages_json'],
  hasPages: true,
}
export default photo
