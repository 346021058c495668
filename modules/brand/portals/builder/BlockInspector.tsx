import { useQuery } from '@tanstack/react-query'
import { FileText, Folder, Pencil, Plus, Trash2, X } from 'lucide-react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { referencesOf, type PortalBlock, type PortalSection } from '~/packages/core/portals/portal'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { jsonText } from '~/packages/db/jsonObject'
import { frameOfFilm } from '~/modules/brand/services/filmFrame'
import { usePortalRoutes } from '~/modules/brand/portals/portals'
import { brandKitsQuery } from '~/shared/brand/brandKitsData'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { safeLink } from '~/shared/ui/safeLink'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { blockKindOf } from './blockKinds'
import { usePortalEditor } from './portalEditor'
import { useShownBlocks } from './useShownBlocks'
import { WithheldFiles } from './WithheldFiles'

type Props = { section: PortalSection; block: PortalBlock; onChooseFiles: () => void }

/** What can be set of the chosen part of a portal. */
export function BlockInspector({ section, block, onChooseFiles }: Props) {
  const { t } = useTranslation('portals')
  const { removeSection, changeBlock } = usePortalEditor()
  const kind = blockKindOf(block.block_type)
  const title = kind ? t(kind.label.key, kind.label.english) : section.title
  const remove = {
    label: t('removeSection', 'Remove section'),
    icon: Trash2,
    danger: true,
    onSelect: () => removeSection(section.id),
  }
  return (
    <div className="divide-y">
      <header className="flex h-12 items-center gap-2 ps-4 pe-2">
        <h2 className="min-w-0 flex-1 truncate text-sm font-semibold">{title}</h2>
        <MoreMenu size="sm" name={title} entries={[remove]} />
      </header>
      {kind?.hasText && (
        <RichTextBlockConfig block={block} onUpdateBlock={(id, { content }) => changeBlock(id, content)} />
      )}
      {kind?.hasButton && <ButtonConfig block={block} />}
      {kind?.hasFilm && <FilmConfig block={block} />}
      {block.block_type === 'brand_kit' && <KitConfig />}
      {kind?.sources && <ChosenItems block={block} onChooseFiles={onChooseFiles} />}
    </div>
  )
}

type TextProps = {
  block: PortalBlock
  onUpdateBlock: (id: string, changes: { content: PortalBlock['content'] }) => void
}

/** The heading and the words of a part. */
export function RichTextBlockConfig({ block, onUpdateBlock }: TextProps) {
  const { t } = useTranslation('portals')
  const { typing } = usePortalEditor()
  const word = (key: 'heading' | 'text') => ({
    ...typing,
    value: jsonText(block.content[key]),
    onChange: (value: string) => onUpdateBlock(block.id, { content: { ...block.content, [key]: value } }),
  })
  return (
    <div className="grid gap-4 p-4">
      <TextField
        {...word('heading')}
        autoComplete="off"
        maxLength={200}
        label={t('portal.blockConfig.headingOptional', 'Heading (optional)')}
        placeholder={t('i18n.sectionHeading', 'Section heading')}
      />
      <Textarea
        {...word('text')}
        rows={6}
        label={t('portal.blockConfig.textContent', 'Text Content')}
        placeholder={t('i18n.enterYourTextContentHere', 'Enter your text content here...')}
      />
    </div>
  )
}

/** A button leads to a part of the same page, or to an address. */
function ButtonConfig({ block }: { block: PortalBlock }) {
  const { t } = useTranslation('portals')
  const { content, changeBlock, typing } = usePortalEditor()
  const { zones } = useObservable(content)
  const href = jsonText(block.content.buttonHref)
  const parts = zones.flatMap(({ sections }) =>
    sections.flatMap(({ blocks }) =>
      blocks.flatMap(({ id, content: { heading } }) =>
        id !== block.id && jsonText(heading) ? [{ value: `#${id}`, label: jsonText(heading) }] : [],
      ),
    ),
  )
  const isInside = href.startsWith('#')
  return (
    <div className="grid gap-4 p-4">
      <TextField
        {...typing}
        autoComplete="off"
        maxLength={60}
        label={t('portal.blockConfig.button', 'Button')}
        placeholder={t('portal.blockConfig.buttonExample', 'See photos')}
        value={jsonText(block.content.buttonLabel)}
        onChange={(buttonLabel) => changeBlock(block.id, { buttonLabel })}
      />
      {jsonText(block.content.buttonLabel) && (
        <>
          <Select
            label={t('portal.blockConfig.leadsTo', 'Leads to')}
            options={[{ value: '', label: t('portal.blockConfig.anAddress', 'An address') }, ...parts]}
            value={isInside ? href : ''}
            onChange={(buttonHref) => changeBlock(block.id, { buttonHref })}
          />
          {!isInside && (
            <TextField
              {...typing}
              type="url"
              dir="ltr"
              autoComplete="off"
              label={t('portal.blockConfig.address', 'Address')}
              placeholder="https://"
              value={href}
              problem={
                href && !safeLink(href) ? t('portal.blockConfig.noAddress', 'This is not a web address') : undefined
              }
              onChange={(buttonHref) => changeBlock(block.id, { buttonHref })}
            />
          )}
        </>
      )}
    </div>
  )
}

function FilmConfig({ block }: { block: PortalBlock }) {
  const { t } = useTranslation('portals')
  const { changeBlock, typing } = usePortalEditor()
  const url = jsonText(block.content.url)
  return (
    <div className="p-4">
      <TextField
        {...typing}
        type="url"
        dir="ltr"
        autoComplete="off"
        label={t('portal.blockConfig.film', 'Link to a video')}
        help={t('portal.blockConfig.filmHelp', 'From YouTube or Vimeo. Or choose one of your files below.')}
        value={url}
        problem={
          url && !frameOfFilm(url) && !safeLink(url)
            ? t('portal.blockConfig.noAddress', 'This is not a web address')
            : undefined
        }
        onChange={(next) => changeBlock(block.id, { url: next })}
      />
    </div>
  )
}

export function KitConfig() {
  const { t } = useTranslation('portals')
  const { content, change } = usePortalEditor()
  const { brand_kit_id } = useObservable(content)
  const { data: kits = [] } = useQuery(brandKitsQuery(useWorkspaceId()))
  return (
    <div className="p-4">
      <Select
        label={t('portal.kit', 'Brand kit')}
        help={t('portal.kitHelp', 'Gives the page its logos, colors and fonts')}
        options={[
          { value: 'none', label: t('portal.noKit', 'None') },
          ...kits.map(({ id, name }) => ({ value: id, label: name })),
        ]}
        value={brand_kit_id ?? 'none'}
        onChange={(id) =>
          change({ key: 'portals:steps.kit', english: 'Choose brand kit' }, { brand_kit_id: id === 'none' ? null : id })
        }
      />
    </div>
  )
}

/** What a block shows, and what of it visitors don't get. */
function ChosenItems({ block, onChooseFiles }: { block: PortalBlock; onChooseFiles: () => void }) {
  const { t } = useTranslation('portals')
  const { id: portalId, chooseItems } = usePortalEditor()
  const { names, withheld, shown, isCurrent } = useShownBlocks()
  const { portalEditorPath } = usePortalRoutes()
  const items = referencesOf(block)
  const isWhole = (kind: string) => kind === 'folder' || kind === 'brand_folder'
  const back = encodeURIComponent(portalEditorPath(portalId))
  return (
    <div className="p-4">
      <div className="flex items-center justify-between">
        <h3 className="text-sm font-semibold">{t('portal.content', 'Content')}</h3>
        <Button size="sm" variant="ghost" icon={Plus} onClick={onChooseFiles}>
          {t('picker.choose', 'Choose')}
        </Button>
      </div>
      <ul className="divide-y">
        {items.map((item) => {
          const name = names[item.id] ?? (isCurrent ? t('portal.gone', 'No longer there') : '…')
          const picture = resolveMediaSrc(shown[block.id]?.things.find(({ id }) => id === item.id)?.picture ?? '')
          const Icon = isWhole(item.kind) ? Folder : FileText
          return (
            <li key={item.id} className="flex min-h-11 items-center gap-2">
              <span className="flex size-8 shrink-0 items-center justify-center overflow-hidden rounded-sm bg-muted text-muted-foreground">
                {picture ? (
                  <img src={picture} alt="" loading="lazy" className="size-full object-cover" />
                ) : (
                  <Icon size={16} aria-hidden />
                )}
              </span>
              <span className="min-w-0 flex-1">
                <span className="block truncate text-sm font-medium">{name}</span>
                {isWhole(item.kind) && (
                  <span className="block text-xs text-muted-foreground">{t('portal.folder', 'Whole folder')}</span>
                )}
              </span>
              {item.kind === 'template' && (
                <Link
                  to={`/create/editor?template=${item.id}&back=${back}`}
                  aria-label={t('portal.editTemplate', 'Edit {{name}}', { name })}
                  className="flex size-7 items-center justify-center rounded-md text-muted-foreground hover:bg-hover"
                >
                  <Pencil size={14} aria-hidden />
                </Link>
              )}
              <IconButton
                size="sm"
                icon={X}
                label={t('portal.takeOut', 'Remove {{name}}', { name })}
                onClick={() =>
                  chooseItems(
                    block,
                    items.filter(({ id }) => id !== item.id),
                  )
                }
              />
            </li>
          )
        })}
      </ul>
      {items.length > 0 && (isCurrent || shown[block.id]) && (
        <p className="tnum pt-2 text-xs text-muted-foreground">
          {t('portal.seen', 'Visitors see {{count}}', { count: shown[block.id]?.total ?? 0 })}
        </p>
      )}
      <WithheldFiles files={withheld.filter((file) => file.block === block.id)} />
    </div>
  )
}
