/** Editors, in which people want to be alone with their work more than elsewhere. */
export type EditorKind = 'website' | 'sheet' | 'docs' | 'video' | 'email' | 'design'

const editors: [start: string, kind: EditorKind][] = [
  ['/create/website', 'website'],
  ['/create/sheet', 'sheet'],
  ['/create/doc', 'docs'],
  ['/create/video', 'video'],
  ['/create/email', 'email'],
  ['/create/', 'design'],
]

export const editorKindForPath = (path: string): EditorKind | undefined =>
  editors.find(([start]) => path.startsWith(start))?.[1]

type Situation = {
  /** The conversation in which something came. */
  channelId: string
  pathname: string
  tabVisible: boolean
  /** The person wants to be left alone at this time of the day. */
  isDND: boolean
  editorPrefs: { [Kind in EditorKind]?: 'on' | 'muted' }
  /** The conversation that the person looks at. */
  activeChannelId?: string
  dockOpenChannelId?: string
}

/** Whether news may neither show over the page nor sound. The numbers tell of them all the same. */
export function shouldQuietTriageAlert(situation: Situation): boolean {
  const { channelId, pathname, tabVisible, isDND, editorPrefs, activeChannelId, dockOpenChannelId } = situation
  if (!tabVisible || isDND) return true
  const editor = editorKindForPath(pathname)
  if (editor && editorPrefs[editor] === 'muted') return true
  return channelId === activeChannelId || channelId === dockOpenChannelId
}
