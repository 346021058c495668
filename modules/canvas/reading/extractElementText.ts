import { createAIGatewayClient } from '~/packages/core/ai/aiGatewayClient'
import type { ChatMessage } from '~/packages/core/ai/chatStyles'
import { unlessNoProvider } from '~/packages/core/ai/unlessNoProvider'

const noText = '[No text detected]'

const instruction = `You read text out of pictures. Answer with only the text that you can see, and keep its line breaks. If there is none, or only shapes and graphics, answer exactly "${noText}". Add no explanations and no descriptions.`

const longestAnswer = 4096

export type ReadText = {
  text: string
  /** No AI is connected, and only printed text could be read. */
  isPrintedOnly?: boolean
}

type ReadHere = (picture: string) => Promise<string>

/** The text in a picture, which comes as a data URL; empty where there is none. */
export async function extractElementText(picture: string, readHere: ReadHere): Promise<ReadText> {
  const messages: ChatMessage[] = [
    { role: 'system', content: instruction },
    {
      role: 'user',
      content: [
        { type: 'text', text: 'Extract any text from this image:' },
        { type: 'image_url', image_url: { url: picture } },
      ],
    },
  ]
  const answered = await unlessNoProvider(
    createAIGatewayClient().complete({ feature: 'read-picture', messages, max_tokens: longestAnswer }),
  )
  if (!answered) return { text: await readHere(picture), isPrintedOnly: true }
  const { content } = answered
  return { text: content.includes(noText) ? '' : content.trim() }
}
