import { text, type Text } from '~/packages/core/text'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

type Words = { alone: Text; withName: Text }

/** What is said of an event beside its item, and in the list of all. */
const sentences: Record<string, Words | undefined> = {
  opened: {
    alone: text('passwords:log.opened', '<b>{{person}}</b> opened it'),
    withName: text('passwords:logAll.opened', '<b>{{person}}</b> opened {{name}}'),
  },
  'copied password': {
    alone: text('passwords:log.copiedPassword', '<b>{{person}}</b> copied the password'),
    withName: text('passwords:logAll.copiedPassword', '<b>{{person}}</b> copied the password of {{name}}'),
  },
  'copied code': {
    alone: text('passwords:log.copiedCode', '<b>{{person}}</b> copied a one-time code'),
    withName: text('passwords:logAll.copiedCode', '<b>{{person}}</b> copied a one-time code of {{name}}'),
  },
  copied: {
    alone: text('passwords:log.copied', '<b>{{person}}</b> copied something from it'),
    withName: text('passwords:logAll.copied', '<b>{{person}}</b> copied something from {{name}}'),
  },
  added: {
    alone: text('passwords:log.added', '<b>{{person}}</b> added it'),
    withName: text('passwords:logAll.added', '<b>{{person}}</b> added {{name}}'),
  },
  changed: {
    alone: text('passwords:log.changed', '<b>{{person}}</b> changed it'),
    withName: text('passwords:logAll.changed', '<b>{{person}}</b> changed {{name}}'),
  },
  deleted: {
    alone: text('passwords:log.deleted', '<b>{{person}}</b> deleted it'),
    withName: text('passwords:logAll.deleted', '<b>{{person}}</b> deleted {{name}}'),
  },
  restored: {
    alone: text('passwords:log.restored', '<b>{{person}}</b> brought it back'),
    withName: text('passwords:logAll.restored', '<b>{{person}}</b> brought {{name}} back'),
  },
}

const ofCollection: Record<string, Text | undefined> = {
  imported: text('passwords:logAll.imported', '<b>{{person}}</b> imported {{number}} items'),
  shared: text('passwords:logAll.shared', '<b>{{person}}</b> let {{other}} in'),
  removed: text('passwords:logAll.removed', '<b>{{person}}</b> removed {{other}}'),
}

type Event = { action: string; details: Json }

/** Unknown ones come from a newer version of the page, and are left out. */
export function eventSentence({ action, details }: Event, isAlone: boolean): Text | undefined {
  const field = jsonText(jsonObject(details).field)
  const words = sentences[`${action} ${field}`] ?? sentences[action]
  return isAlone ? words?.alone : (words?.withName ?? ofCollection[action])
}
