import { useNavigate } from 'react-router'
import { useFeatures } from '~/shared/nav/featureContext'

/** Where designs open, and where projects of all kinds without an editor learn that there is none yet. */
export const designAddress = (id: string): string => `/create/editor?design=${encodeURIComponent(id)}`

/** Where a link to a project leads, by its kind or by another name that older rows have for it. */
export function useProjectAddress() {
  const { editors } = useFeatures()
  return (id: string, type: string | null | undefined): string => {
    const address = editors[type ?? '']
    return address ? address + encodeURIComponent(id) : designAddress(id)
  }
}

/** Opens a project in its editor, where a link cannot. */
export function useOpenProjectByType() {
  const navigate = useNavigate()
  const addressOf = useProjectAddress()
  return (id: string, type: string | null | undefined) => void navigate(addressOf(id, type))
}
