import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { brandFile } from '~/modules/brand/services/brandFile'
import type { HubFolder } from '~/modules/brand/hub/hubData'
import { sectionOf } from '~/modules/brand/hub/sections'
import { Person } from '~/shared/people/Person'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { TextLink } from '~/shared/ui/TextLink'
import { Moment } from '~/shared/ui/Moment'
import { Tag } from '~/shared/ui/Tag'
import type { AssetRow } from './AssetDetails'

type Props = { asset: AssetRow; folder: HubFolder | undefined; tags: string[] }

/** What is known of a file: its size, where it lies, and who brought it. */
export function FileFacts({ asset, folder, tags }: Props) {
  const { t, i18n } = useTranslation('brand')
  const { width, height, extension } = brandFile(asset)
  return (
    <dl className="grid grid-cols-[112px_1fr] gap-x-3 gap-y-2 border-t pt-4 text-sm">
      {tags.length > 0 && (
        <Fact name={t('details.tags', 'Tags')}>
          <span className="flex flex-wrap gap-1">
            {tags.map((tag) => (
              <Tag key={tag}>{tag}</Tag>
            ))}
          </span>
        </Fact>
      )}
      {asset.file_size !== null && (
        <Fact name={t('details.size', 'Size')}>{writeBytes(asset.file_size, i18n.language)}</Fact>
      )}
      {width && height && (
        <Fact name={t('details.measures', 'Measures')}>
          {t('details.pixels', '{{width}} × {{height}} px', { width, height })}
        </Fact>
      )}
      {extension && <Fact name={t('details.format', 'Format')}>{extension.toUpperCase()}</Fact>}
      <Fact name={t('details.folder', 'Folder')}>
        {folder ? (
          <TextLink to={`?section=${sectionOf(asset.asset_class)}&folder=${folder.id}&asset=${asset.id}`}>
            {folder.name}
          </TextLink>
        ) : (
          t('folder.none', 'No folder')
        )}
      </Fact>
      <Fact name={t('details.added', 'Added')}>
        <Moment value={asset.created_at} />
      </Fact>
      {asset.created_by && (
        <Fact name={t('details.by', 'By')}>
          <Person id={asset.created_by} />
        </Fact>
      )}
    </dl>
  )
}

const Fact = ({ name, children }: { name: string; children: ReactNode }) => (
  <>
    <dt className="text-muted-foreground">{name}</dt>
    <dd className="min-w-0 wrap-anywhere">{children}</dd>
  </>
)
