import { useNavigate } from 'react-router'
import { useFeatures } from '~/shared/nav/featureContext'

/** Where projects open, by their kind and by the other names that older rows have for it. */
const editors: Record<string, string | undefined> = {
  website: '/create/website-editor?design=',
  html: '/create/website-editor?design=',
  newsletter: '/create/email-editor?design=',
  email: '/create/email-editor?design=',
  document: '/create/document-editor?design=',
  doc: '/create/document-editor?design=',
  sheet: '/create/sheet?design=',
  spreadsheet: '/create/sheet?design=',
  video: '/create/video-editor?design=',
  photo: '/create/photo-editor?design=',
  presentation: '/create/editor?product=slides&design=',
  slides: '/create/editor?product=slides&design=',
  whiteboard: '/create/editor?product=whiteboard&design=',
}

/** The address at which a project opens in its editor. */
export const projectAddress = (id: string, type: string | null | undefined): string =>
  `${editors[type ?? ''] ?? '/create/editor?design='}${encodeURIComponent(id)}`

/** Where a link to a project leads: into its editor, or as long as there is none to a page that says so. */
export function useProjectAddress() {
  const { routes } = useFeatures()
  return (id: string, type: string | null | undefined): string => {
    const address = projectAddress(id, type)
    const hasEditor = routes.some(({ path }) => address.startsWith(`${path}?`))
    return hasEditor ? address : projectAddress(id, 'design')
  }
}

/** Opens a project in its editor, where a link cannot. */
export function useOpenProjectByType() {
  const navigate = useNavigate()
  const addressOf = useProjectAddress()
  return (id: string, type: string | null | undefined) => void navigate(addressOf(id, type))
}
