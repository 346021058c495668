import { useQuery } from '@tanstack/react-query'
import { Check, Copy } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { IconButton } from '~/shared/ui/IconButton'

type Props = { code: string; language: string }

/** Code in its colours, which come with the first block in view. */
export function CodeBlock({ code, language }: Props) {
  const { t } = useTranslation('chat')
  const [isCopied, setCopied] = useState(false)
  const { data: lines } = useQuery({
    queryKey: ['highlighted-code', language, code],
    queryFn: async () => (await import('./highlightCode')).highlightCode(code, language),
    staleTime: Infinity,
    retry: false,
    networkMode: 'always',
  })
  const copy = async () => {
    await copyTextToClipboard(code)
    setCopied(true)
  }
  return (
    <div className="group/code relative my-1.5 max-w-full">
      {/* Long code is scrolled by keys, too. */}
      <pre
        {...{ tabIndex: 0 }}
        className="ring-inset-focus max-h-96 overflow-auto rounded-md border bg-background px-3 py-2 font-mono text-xs leading-5"
      >
        <code>
          {lines?.map((line, index) => (
            <span key={index}>
              {line.map(({ text, light, dark }, place) => (
                <span key={place} style={{ color: `light-dark(${light}, ${dark})` }}>
                  {text}
                </span>
              ))}
              {'\n'}
            </span>
          )) ?? code}
        </code>
      </pre>
      <span className="absolute end-1 top-1 opacity-0 group-hover/code:opacity-100 focus-within:opacity-100 pointer-coarse:opacity-100">
        <IconButton
          icon={isCopied ? Check : Copy}
          size="xs"
          label={t('copyCode', 'Copy code')}
          onClick={() => void copy()}
        />
      </span>
    </div>
  )
}
