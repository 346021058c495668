import { comma } from '~/packages/core/languages/comma'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

const textOf = (value: unknown) => (typeof value === 'string' && value ? value : undefined)

function parsed(text: string): Json {
  try {
    return JSON.parse(text)
  } catch {
    return null
  }
}

/** Where and on what somebody worked who reported something from inside the application. */
export function reportContext(fields: Json) {
  const { page_url, device, locale, editor_mode, reporter_workspace_name } = jsonObject(fields)
  const { platform, screen_width, screen_height } = jsonObject(parsed(textOf(device) ?? 'null'))
  const sizes = [screen_width, screen_height].filter((size) => typeof size === 'number')
  const screen = sizes.length === 2 ? sizes.join(' × ') : undefined
  return {
    workspace: textOf(reporter_workspace_name),
    page: textOf(page_url),
    // Most editors have no other mode than their own.
    editor: editor_mode === 'zorvex' ? undefined : textOf(editor_mode),
    device: [textOf(platform), screen].filter(Boolean).join(comma()) || undefined,
    locale: textOf(locale),
  }
}
