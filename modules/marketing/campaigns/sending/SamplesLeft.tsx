/*
 * Lists what should be mended in a mail before it is sent, with links to the place of repair. It
 * joins three sources: the samples passed in, links to pages that were not found, and pictures
 * without a description. Only samples of the kind link are drawn in red, and the rest is advice.
 * With nothing to tell it draws nothing.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { Link } from 'react-router'
import { campaignAddress, designAddress } from '~/modules/marketing/campaigns/campaigns'
import type { Campaign } from '~/modules/marketing/campaigns/campaignsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { leftAddress } from '~/shared/builder/goToLeft'
import type { SampleLeft } from '~/shared/builder/samplesLeft'
import { useLeftWords } from '~/shared/builder/useLeftWords'
import { isPlaceholderPicture } from '~/shared/builder/writing/placeholderPicture'
import { missingPagesQuery } from './missingPages'

type Props = { campaign: Campaign; left: SampleLeft[] }

/**
 * Limits the samples alone: 11 of them give 8 lines and "and 3 more". Missing pages and nameless
 * pictures are shown besides and are not in that count.
 */
const most = 8

/** What still stands in the mail as its blocks brought it, each leading to its place, and links to pages that nobody finds. */
export function SamplesLeft({ campaign, left }: Props) {
  const { t } = useTranslation('marketing')
  const say = useLeftWords()
  // Parses the whole mail as HTML, so it is repeated only when the content changes. Pictures
  // without a source are not counted.
  const nameless = useMemo(() => picturesWithoutWords(campaign.html_content ?? ''), [campaign.html_content])
  // Until the answer is there, and also if the query fails, the list is empty and the other
  // findings still show.
  const { data: missing = [] } = useQuery(missingPagesQuery(campaign.html_content ?? ''))
  if (left.length === 0 && nameless === 0 && missing.length === 0) return null
  // A campaign with a design is edited there, any other on its own edit page.
  const editor = campaign.design_id ? designAddress(campaign) : `${campaignAddress(campaign.id)}/edit`
  // The position is the index in left as it was passed in. It is kept before sorting, since
  // afterwards the order differs: with links at 1 and 3 of four, the list reads 1, 3, 0, 2.
  // Without a design each entry leads to the same page.
  const addressOf = (at: number) => (campaign.design_id ? editor + leftAddress(at) : editor)
  // What keeps the mail from leaving comes first.
  const found = left.map((one, at) => ({ ...one, at })).toSorted((one, other) => rankOf(one) - rankOf(other))
  // Announced as an alert only if a sample link remains, which is also what disables sending in
  // the dialog.
  return (
    <section role={left.some(({ kind }) => kind === 'link') ? 'alert' : undefined} className="mt-3 text-sm">
      <h3 className="font-medium">{t('samples.title', 'Before readers see it')}</h3>
      <ul className="mt-1 grid gap-0.5">
        {found.slice(0, most).map((one) => (
          <li key={one.at}>
            <Link
              to={addressOf(one.at)}
              className={`underline-offset-2 hover:underline ${one.kind === 'link' ? 'text-red-text' : 'text-amber-text'}`}
            >
              {say(one)}
            </Link>
          </li>
        ))}
        {missing.map((words) => (
          <li key={words}>
            <Link to={editor} className="text-amber-text underline-offset-2 hover:underline">
              {say({ kind: 'link', words })}
            </Link>
          </li>
        ))}
        {nameless > 0 && (
          <li>
            <Link to={editor} className="text-amber-text underline-offset-2 hover:underline">
              {t('samples.nameless', {
                count: nameless,
                defaultValue_one: '{{count}} image has no description for people who cannot see it',
                defaultValue_other: '{{count}} images have no description for people who cannot see them',
              })}
            </Link>
          </li>
        )}
      </ul>
      {found.length > most && (
        <p className="text-muted-foreground">
          {t('builder:left.more', {
            count: found.length - most,
            defaultValue_one: 'and 1 more',
            defaultValue_other: 'and {{count}} more',
          })}
        </p>
      )}
    </section>
  )
}

/** Gray ones are told of already. */
const picturesWithoutWords = (html: string): number =>
  [...new DOMParser().parseFromString(html, 'text/html').images].filter(
    ({ alt, src }) => !alt.trim() && src && !isPlaceholderPicture(src),
  ).length

/**
 * The lower number comes first. Equal ones keep their order in the mail, because the sort is
 * stable.
 */
const rankOf = ({ kind }: SampleLeft) => (kind === 'link' ? 0 : 1)
