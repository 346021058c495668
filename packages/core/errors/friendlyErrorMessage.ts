import { text, type Text } from '~/packages/core/text'

const unknown = text('common:errors.section', "This section couldn't load. Try again or navigate to another page.")

const causes: [RegExp, Text][] = [
  [
    /minified react error #\d/i,
    text('common:errors.rendering', 'This section hit an unexpected rendering error. Reloading often fixes it.'),
  ],
  [
    /loading chunk|dynamically imported module|failed to fetch/i,
    text('common:errors.resources', "Some app resources couldn't be downloaded. Check your connection and reload."),
  ],
  [
    /networkerror|network request failed|fetch failed/i,
    text('common:errors.server', "We couldn't reach the server. Check your connection and try again."),
  ],
]

/** A failure in a sentence that tells a person what to do. */
export function friendlyErrorMessage(error: unknown): Text {
  const message = error instanceof Error ? error.message : ''
  return causes.find(([sign]) => sign.test(message))?.[1] ?? unknown
}
