import { localText, readJson } from '~/packages/db/textStore'

/** What greets a person who is new in a workspace, once. */
export type WelcomeRecord = {
  /** The greeting waits until the person works there: somebody may have to let them in first. */
  workspaceId: string
  workspaceName?: string
  /** A film that the workspace shows to whoever joins. */
  url?: string
}

const keyOf = (userId: string) => `zorvex:welcome:${userId}`

export const keepWelcome = (userId: string, record: WelcomeRecord): boolean =>
  localText.set(keyOf(userId), JSON.stringify(record))

export const readWelcome = (userId: string): WelcomeRecord | undefined =>
  readJson<WelcomeRecord>(localText.get(keyOf(userId)))

export const forgetWelcome = (userId: string): void => localText.remove(keyOf(userId))
