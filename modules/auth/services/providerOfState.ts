import { readJson } from '~/packages/db/textStore'

type State = { provider?: string; workspaceId?: string }

function decoded(state: string): string {
  try {
    return atob(state)
  } catch {
    return ''
  }
}

/** Which drive answers, by what it was sent along. Older states name only the workspace. */
export function providerOfState(state: string | null): string {
  const said = readJson<State>(state ?? '{}')
  if (said?.provider) return said.provider
  if (said) {
    if (!said.workspaceId) return 'unknown'
    return /microsoft|onedrive/.test(state ?? '') ? 'onedrive' : 'google-drive'
  }
  const packed = readJson<State>(decoded(state ?? ''))
  if (!packed) return 'cloud-storage'
  return packed.workspaceId ? 'dropbox' : 'unknown'
}
