import { localText, readJson } from '~/packages/db/textStore'
import type { Workspace } from './workspacesData'

/** The workspace as it was seen last in this browser, until it is read again. */
export const lastSeenWorkspace = () => readJson<Workspace>(localText.get('cached_current_workspace'))
