import { ArrowLeft } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type FigmaLink, parseFigmaUrl } from '~/packages/core/documents/parseFigmaUrl'
import { Button } from '~/shared/ui/Button'
import { Problem } from '~/shared/ui/Problem'
import { Progress } from '~/shared/ui/Progress'
import { TextField } from '~/shared/ui/TextField'
import { FigmaFrameGrid } from './FigmaFrameGrid'
import { useFigmaImport } from './useFigmaImport'

type Props = { folder?: string; isTemplate?: boolean; collection?: string; onTaken: () => void; onBack: () => void }

/** Takes the link to a file, shows its frames, and makes a page of each that is chosen. */
export function FigmaImport({ onBack, ...place }: Props) {
  const { t } = useTranslation('projects')
  const [link, setLink] = useState('')
  const [token, setToken] = useState('')
  const [isAsked, setAsked] = useState(false)
  const [chosen, setChosen] = useState(new Set<string>())
  const figma = useFigmaImport(place)
  const { file, isImporting, progress, percent } = figma
  const access = { figma_url: link, figma_token: token }
  const found = parseFigmaUrl(link)
  const missing: Record<FigmaLink['type'], string | undefined> = {
    file: undefined,
    team: t('figmaImport.team', 'This link leads to a team. Open one of its files, and copy the address from there.'),
    project: t(
      'figmaImport.project',
      'This link leads to a project. Open one of its files, and copy the address from there.',
    ),
    unknown: t('figmaImport.half', 'This link is not complete. Copy the address of the file again.'),
  }
  const list = () => {
    setAsked(true)
    if (found.type !== 'file' || !token.trim()) return
    setChosen(new Set(found.nodeId ? [found.nodeId] : []))
    figma.list(access)
  }
  const toggle = (id: string) =>
    setChosen((before) => {
      const next = new Set(before)
      if (!next.delete(id)) next.add(id)
      return next
    })
  const frames = file?.frames.filter(({ nodeId }) => chosen.has(nodeId)) ?? []
  return (
    <section aria-label="Figma" className="grid gap-4">
      <div>
        <Button variant="ghost" size="sm" icon={ArrowLeft} disabled={isImporting} onClick={onBack}>
          {t('figmaImport.back', 'All sources')}
        </Button>
      </div>
      <div className="grid items-start gap-3 sm:grid-cols-2">
        <TextField
          label={t('figmaImport.link', 'Link to the file')}
          value={link}
          onChange={setLink}
          disabled={isImporting}
          autoComplete="off"
          placeholder="https://www.figma.com/design/…"
          problem={isAsked ? missing[found.type] : undefined}
        />
        <TextField
          label={t('figmaImport.token', 'Personal access token')}
          type="password"
          value={token}
          onChange={setToken}
          disabled={isImporting}
          autoComplete="off"
          help={t('figmaImport.tokenHelp', 'From the settings of your Figma account. It is used once and not kept.')}
          problem={
            isAsked && !token.trim() ? t('figmaImport.noToken', 'Without a token the file stays closed.') : undefined
          }
        />
      </div>
      {figma.problem && <Problem>{figma.problem}</Problem>}
      <div>
        <Button
          variant={file ? 'secondary' : 'primary'}
          loading={figma.isListing}
          disabled={isImporting}
          onClick={list}
        >
          {t('figmaImport.show', 'Show frames')}
        </Button>
      </div>
      {file && !file.frames.length && (
        <p className="text-sm text-muted-foreground">{t('figmaImport.none', 'There are no frames in this file.')}</p>
      )}
      {file && file.frames.length > 0 && (
        <>
          <FigmaFrameGrid
            key={file.name + file.frames.length}
            frames={file.frames}
            thumbnailMap={figma.pictures}
            chosen={chosen}
            toggleFrame={toggle}
            onShown={(shown) => void figma.show(shown, access)}
          />
          <div className="sticky -bottom-4 -mx-6 -mb-4 flex items-center gap-4 border-t bg-popover px-6 py-3 sm:rounded-b-xl">
            {progress ? (
              <div className="grid flex-1 gap-1.5 text-xs text-muted-foreground">
                <output className="tnum">
                  {progress.stage === 'rate_paused'
                    ? t('figmaImport.waiting', 'Figma asks us to wait for a moment. {{percent}}%', { percent })
                    : t('figmaImport.fetching', 'Fetching frames. {{percent}}%', { percent })}
                </output>
                <Progress label={t('import.progress', 'Import')} value={percent / 100} />
              </div>
            ) : (
              <span className="flex-1 text-sm text-muted-foreground">
                {t('figmaImport.chosen', {
                  defaultValue_one: '{{count}} frame chosen',
                  defaultValue_other: '{{count}} frames chosen',
                  count: frames.length,
                })}
              </span>
            )}
            <Button
              variant="primary"
              loading={isImporting}
              disabled={!frames.length}
              onClick={() => figma.importFrames({ ...access, name: file.name, frames })}
            >
              {t('figmaImport.import', 'Import frames')}
            </Button>
          </div>
        </>
      )}
    </section>
  )
}
