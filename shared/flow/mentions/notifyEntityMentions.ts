import { fetchProfilesByUserIds } from '~/packages/core/people/profilesData'
import { translations } from '~/packages/core/translations'
import { callFunction } from '~/packages/db/callFunction'
import { closeToast, showToast } from '~/shared/ui/showToast'

type Naming = {
  workspaceId: string
  /** As the search names it: "task". */
  entityType: string
  entityId: string
  /** "task" */
  entityLabel: string
  /** Its title. */
  entityName?: string
  /** Left out where the text of the record itself names people. */
  commentId?: string
  commentHtml: string
  mentions?: { userId: string }[]
  /** A page of our own. */
  targetUrl: string
  /** Lets a colleague open what was closed to them, where the person may do that. */
  letIn?: (userId: string) => Promise<void>
}

const offerOf = (entityId: string) => `closed-to-${entityId}`

/** The offer to let somebody in is about one record, and goes with its page. */
export const forgetClosed = (entityId: string): void => closeToast(offerOf(entityId))

/** So long the offer stays to let somebody in. */
const patience = 30_000

/** In these the backend remembers who was named, until anybody lets them in. */
const remembering = new Set(['design', 'document', 'photo', 'video'])

/** Says who cannot open what they are named in, and offers to let them in. */
async function tellClosed(closed: string[], { letIn, ...naming }: Naming): Promise<void> {
  const { t, language } = translations
  const people = await fetchProfilesByUserIds(closed, ['display_name', 'email'])
  const list = new Intl.ListFormat(language, { type: 'conjunction' })
  const names = list.format(people.map(({ display_name, email }) => display_name || email || ''))
  const open = async () => {
    try {
      await Promise.all(closed.map(async (userId) => letIn?.(userId)))
      await notifyEntityMentions({ ...naming, mentions: closed.map((userId) => ({ userId })) })
      showToast({ title: t('common:mentions.letIn', '{{names}} can open it now', { names }) })
    } catch {
      showToast({ kind: 'error', title: t('common:mentions.notLetIn', 'Access could not be given') })
    }
  }
  showToast({
    id: offerOf(naming.entityId),
    kind: 'info',
    title: t('common:mentions.closed', '{{names}} cannot open this yet', { names }),
    text: remembering.has(naming.entityType)
      ? t('common:mentions.untold', 'They are notified once they can.')
      : t('common:mentions.neverTold', 'They are not notified.'),
    action: letIn && { label: t('common:mentions.giveAccess', 'Give access'), onClick: () => void open() },
    duration: patience,
  })
}

/**
 * Tells colleagues that they are named, by mail too where they want that, and the person who cannot open it. It never fails the
 * comment; who wrote it, and who may hear of it, the backend knows.
 */
export async function notifyEntityMentions(naming: Naming): Promise<void> {
  const mentioned_user_ids = [...new Set(naming.mentions?.map(({ userId }) => userId))]
  if (mentioned_user_ids.length === 0) return
  const body = {
    workspace_id: naming.workspaceId,
    entity_type: naming.entityType,
    entity_id: naming.entityId,
    entity_label: naming.entityLabel,
    entity_name: naming.entityName?.trim().slice(0, 300) || undefined,
    comment_id: naming.commentId,
    comment_html: naming.commentHtml,
    mentioned_user_ids,
    target_url: naming.targetUrl,
  }
  try {
    const { closed } = await callFunction('notify-comment-mentions', body)
    if (closed.length > 0) await tellClosed(closed, naming)
  } catch (error) {
    console.warn('Colleagues could not be told that they are named:', error)
  }
}
