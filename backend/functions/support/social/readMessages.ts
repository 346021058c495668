import * as v from 'valibot'
import type { PlatformName } from './platforms'

/** A file by its address, or by the id under which WhatsApp hands it out. */
export type SocialFile = { id?: string; url?: string; name?: string }

export type SocialMessage = {
  platform: PlatformName
  /** Whose account it came to. */
  accountId: string
  senderId: string
  senderName?: string
  /** The name of the message at the service. */
  id: string
  text: string
  at: Date
  files: SocialFile[]
}

const media = v.object({ id: v.string(), caption: v.optional(v.string()), filename: v.optional(v.string()) })
const seconds = v.pipe(v.union([v.string(), v.number()]), v.transform(Number), v.number())

const whatsappMessage = v.object({
  id: v.string(),
  from: v.string(),
  timestamp: seconds,
  text: v.optional(v.object({ body: v.string() })),
  button: v.optional(v.object({ text: v.string() })),
  image: v.optional(media),
  video: v.optional(media),
  audio: v.optional(media),
  document: v.optional(media),
  sticker: v.optional(media),
})
const whatsappChange = v.object({
  value: v.object({
    metadata: v.object({ phone_number_id: v.string() }),
    contacts: v.optional(
      v.array(v.object({ wa_id: v.string(), profile: v.optional(v.object({ name: v.optional(v.string()) })) })),
      [],
    ),
    messages: v.array(v.unknown()),
  }),
})
const directMessage = v.object({
  sender: v.object({ id: v.string() }),
  timestamp: seconds,
  message: v.object({
    mid: v.string(),
    text: v.optional(v.string(), ''),
    is_echo: v.optional(v.boolean()),
    attachments: v.optional(v.array(v.object({ payload: v.optional(v.object({ url: v.optional(v.string()) })) })), []),
  }),
})
const call = v.object({
  object: v.string(),
  entry: v.array(
    v.object({
      id: v.string(),
      changes: v.optional(v.array(v.unknown()), []),
      messaging: v.optional(v.array(v.unknown()), []),
    }),
  ),
})

/** What the schema can read; receipts, reactions and the like are no messages. */
const readable = <T extends v.GenericSchema>(schema: T, all: unknown[]): v.InferOutput<T>[] =>
  all.flatMap((one) => {
    const { success, output } = v.safeParse(schema, one)
    return success ? [output] : []
  })

function ofWhatsapp({ value }: v.InferOutput<typeof whatsappChange>): SocialMessage[] {
  return readable(whatsappMessage, value.messages).map((message) => {
    const { id, from, timestamp, text, button, image, video, audio, document, sticker } = message
    const files = [image, video, audio, document, sticker].filter((file) => file !== undefined)
    return {
      platform: 'whatsapp',
      accountId: value.metadata.phone_number_id,
      senderId: from,
      senderName: value.contacts.find(({ wa_id }) => wa_id === from)?.profile?.name,
      id,
      text: text?.body ?? button?.text ?? files.find(({ caption }) => caption)?.caption ?? '',
      at: new Date(timestamp * 1000),
      files: files.map((file) => ({ id: file.id, name: file.filename })),
    }
  })
}

/** The messages of customers that a call of Meta brings. */
export function readMessages(body: string): SocialMessage[] {
  const { success, output } = v.safeParse(v.pipe(v.string(), v.parseJson(), call), body)
  if (!success) return []
  if (output.object === 'whatsapp_business_account') {
    return output.entry.flatMap(({ changes }) => readable(whatsappChange, changes).flatMap(ofWhatsapp))
  }
  const platform = output.object === 'instagram' ? 'instagram' : 'messenger'
  return output.entry.flatMap(({ id: accountId, messaging }) =>
    readable(directMessage, messaging)
      .filter(({ message }) => !message.is_echo)
      .map(({ sender, timestamp, message }) => ({
        platform,
        accountId,
        senderId: sender.id,
        id: message.mid,
        text: message.text,
        at: new Date(timestamp),
        files: message.attachments.flatMap(({ payload }) => (payload?.url ? [{ url: payload.url }] : [])),
      })),
  )
}
