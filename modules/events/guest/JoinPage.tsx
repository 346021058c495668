import { useState } from 'react'
import { typedCode } from '~/packages/core/events/socialEvents'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ClosedLink } from '~/shared/sharing/ClosedLink'
import { Button } from '~/shared/ui/Button'
import { TextField } from '~/shared/ui/TextField'

/** Takes the code of an event. What somebody typed before, and what found none, stands there to be mended. */
export function JoinPage({ typed }: { typed: string }) {
  const { t } = useTranslation('social')
  const [text, setText] = useState(typed)
  const [isTried, setTried] = useState(typed !== '')
  const code = typedCode(text)
  const isUnknown = code !== undefined && code === typedCode(typed)
  const problem = isUnknown
    ? t('unknownCode', 'No event has this code. A code has six letters and digits, like 7KQ2XF')
    : code
      ? undefined
      : t('codeForm', 'A code has six letters and digits, like 7KQ2XF')
  return (
    <ClosedLink>
      <title>{t('joinTitle', 'Join an event')}</title>
      <meta name="robots" content="noindex" />
      <h1 className="heading text-center text-2xl">{t('joinTitle', 'Join an event')}</h1>
      <p className="mt-2 text-center text-base text-muted-foreground">
        {t('joinText', 'The code is on the big screen and on the invitation.')}
      </p>
      <form
        action={() => {
          setTried(true)
          if (code && !isUnknown) location.assign(`/p/e/${code}`)
        }}
        className="mt-8 grid gap-4"
      >
        <TextField
          size="lg"
          label={t('code', 'Code')}
          // The only field of a page that asks for nothing else.
          // oxlint-disable-next-line jsx-a11y/no-autofocus
          autoFocus
          autoComplete="off"
          autoCapitalize="characters"
          spellCheck={false}
          maxLength={20}
          value={text}
          onChange={setText}
          problem={isTried ? problem : undefined}
        />
        <Button type="submit" size="lg" variant="primary">
          {t('join', 'Join')}
        </Button>
      </form>
    </ClosedLink>
  )
}
