/*
 * Draws token counts as a bar of coloured segments, with a legend and a total below. Both come
 * from one list of parts, so their order, names and colours cannot drift apart.
 */
import { colon } from '~/packages/core/languages/colon'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { Tooltip } from '~/shared/ui/Tooltip'
import type { TokenUsage } from '~/modules/gateway/client/chatAnswer'

/** What a question and its answer took, each part in its share. */
export function TokenUsageBar({ usage }: { usage: TokenUsage }) {
  const { t, i18n } = useTranslation('gateway')
  // The reasoning count may be absent and then counts as 0, which leaves that part out of bar,
  // legend and total. Prompt and completion stay listed even at 0.
  const { prompt_tokens, completion_tokens, reasoning_tokens = 0 } = usage
  const write = (number: number) => number.toLocaleString(i18n.language)
  const parts = [
    { name: t('playground.tokenPrompt', 'Prompt'), count: prompt_tokens, colour: 'bg-blue' },
    { name: t('playground.tokenCompletion', 'Completion'), count: completion_tokens, colour: 'bg-green' },
    ...(reasoning_tokens > 0
      ? [{ name: t('playground.tokenReasoning', 'Reasoning'), count: reasoning_tokens, colour: 'bg-purple' }]
      : []),
  ]
  // The total needs no division into percentages: each segment grows by its count from a basis of
  // 0. With 300 and 100 tokens the bar splits about three to one and the total reads 400; a tiny
  // count still keeps the minimum width.
  const all = parts.reduce((sum, { count }) => sum + count, 0)
  return (
    <div className="grid gap-3 text-sm">
      <div className="flex h-3.5 gap-0.5">
        {parts.map(({ name, count, colour }) => (
          <Tooltip key={name} text={`${write(count)} ${name}`}>
            <span
              className={classes('h-full min-w-1 rounded-full', colour)}
              style={{ flexGrow: count, flexBasis: 0 }}
            />
          </Tooltip>
        ))}
      </div>
      <ul className="flex flex-wrap gap-x-5 gap-y-1">
        {parts.map(({ name, count, colour }) => (
          <li key={name} className="flex items-center gap-2">
            <span className={classes('size-2 rounded-full', colour)} aria-hidden />
            {name}
            {colon()}
            <b className="tnum font-medium">{write(count)}</b>
          </li>
        ))}
        <li className="ms-auto text-muted-foreground">
          {t('playground.tokens', '{{number}} tokens', { number: write(all) })}
        </li>
      </ul>
    </div>
  )
}
