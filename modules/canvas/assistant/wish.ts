import type { QueryClient } from '@tanstack/react-query'
import type { WornBrand } from '~/modules/canvas/brand/applyBrandKit'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { createAIGatewayClient } from '~/packages/core/ai/aiGatewayClient'
import { type ChatMessage, type ChatPart, usualModels } from '~/packages/core/ai/chatStyles'
import type { WorkspaceFont } from '~/shared/fonts/fontLoading'
import type { AssistantMessage } from './messages'
import type { SiteContext } from './siteContext'
import type { StyleReference } from './styleReference'

/** A file that somebody added to what they ask. */
export type Attachment = { id: string; name: string; file: File }

/** What is known when something is asked. */
export type Surroundings = {
  userId: string
  queryClient: QueryClient
  /** What the chat may use of the brand. */
  brand: WornBrand
  brandName?: string
  /** By which typefaces of the workspace are loaded. */
  fonts?: WorkspaceFont[]
}

export type Wish = Surroundings & {
  editor: CanvasEditor
  request: string
  /** What a model understood that it is to show. */
  subject?: string
  references: StyleReference[]
  attachments: Attachment[]
  /** The website that the request names; null where it could not be read. */
  site?: SiteContext | null
  /** What was said before, the newest last. */
  before: AssistantMessage[]
  signal: AbortSignal
  /** What is happening now, in words for the person. */
  tell: (progress: string) => void
}

/** What takes the place of the message that waits. */
export type Answer = Partial<AssistantMessage> &
  Pick<AssistantMessage, 'content'> & {
    /** The page was changed: one undo takes all of it back. */
    isStep?: boolean
  }

const mostBefore = 6
const longestBefore = 600

/** What was said last, so that "a little darker" is understood. */
const conversation = ({ before }: Wish): ChatMessage[] =>
  before
    .filter(({ id, isLoading, hasFailed, content }) => id !== 'welcome' && !isLoading && !hasFailed && content)
    .slice(-mostBefore)
    .map(({ role, content }) => ({ role, content: content.slice(0, longestBefore) }))

type Asked = { system: string; lines: string[]; pictures?: string[]; max_tokens?: number; isForCompany?: boolean }

/** Asks the model, which hears what was said before and what is known of the company. */
export async function askModel(wish: Wish, { system, lines, pictures = [], ...more }: Asked): Promise<string> {
  const text = lines.filter(Boolean).join('\n')
  const seen = pictures.map((url): ChatPart => ({ type: 'image_url', image_url: { url } }))
  const content = seen.length > 0 ? [...seen, { type: 'text' as const, text }] : text
  const answer = await createAIGatewayClient().complete({
    feature: 'change-design',
    model: usualModels.text,
    messages: [{ role: 'system', content: system }, ...conversation(wish), { role: 'user', content }],
    max_tokens: 8000,
    temperature: 0.4,
    isForCompany: true,
    signal: wish.signal,
    ...more,
  })
  wish.signal.throwIfAborted()
  return answer.content
}
