/*
 * Asks for keyword ideas and lets people tick those they want. The typed words go into a mutation
 * whose answer is the list on screen, and the ticks are held apart from it, as a set of texts.
 * Nothing is added to the campaign here: the ticked texts go to the caller through `onChoose`. The
 * main button finds ideas until something is ticked, then hands the ticks over, and finding moves
 * to the footer.
 */
import { typedList } from '~/packages/core/languages/typedList'
import { useState } from 'react'
import { useNumber } from '~/modules/marketing/services/useNumber'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'
import { formatAdMoney } from '~/modules/marketing/ads/ads'
import type { AdCampaign } from '~/modules/marketing/ads/adsData'
import { adFormOf } from '~/modules/marketing/ads/campaign/adForm'
import { LevelBadge } from './KeywordBadges'
import type { KeywordIdea } from './keywords'
import { useKeywordIdeas } from './useKeywordChanges'

/**
 * `onChoose` gets the texts in the order in which they were ticked. The dialog does not call
 * `onClose` after it, so the caller decides what comes next.
 */
type Props = { campaign: AdCampaign; onChoose: (words: string[]) => void; onClose: () => void }

/** Finds what people search for in the countries of a campaign, from a few words. */
export function KeywordIdeasDialog({ campaign, onChoose, onClose }: Props) {
  const { t } = useTranslation('ads')
  const [seeds, setSeeds] = useState('')
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set())
  const ideas = useKeywordIdeas(campaign)
  // Only the first 20 words are asked about: of 25 typed, the last five are left out.
  const words = typedList(seeds).slice(0, 20)
  const find = () => {
    // Ticks from the previous list go first. Otherwise texts that the new list no longer shows
    // would still be counted and handed over. It also turns the main button back into the one that
    // finds, which then shows the loading.
    setChosen(new Set())
    // The countries are read from the campaign, not asked for in this dialog.
    ideas.mutate({ seedKeywords: words, geoTargets: adFormOf(campaign).targeting.locations })
  }
  // Makes a new set each time, as React would not notice a change within the old one. Ticking 'a'
  // and then 'b' gives 'a', 'b', and unticking 'a' leaves 'b'.
  const toggle = (text: string, isOn: boolean) =>
    setChosen((before) => new Set(isOn ? [...before, text] : [...before].filter((one) => one !== text)))
  return (
    <Dialog
      size="lg"
      title={t('ideas.title', 'Keyword ideas')}
      text={t('ideas.text', 'What people search for where your ads are shown, and how strong the competition is.')}
      onClose={onClose}
      action={
        chosen.size > 0
          ? { label: t('ideas.use', 'Add {{count}}…', { count: chosen.size }), onClick: () => onChoose([...chosen]) }
          : { label: t('ideas.find', 'Find ideas'), onClick: find, loading: ideas.isPending, disabled: !words.length }
      }
      footer={
        chosen.size > 0 && (
          <Button loading={ideas.isPending} disabled={words.length === 0} onClick={find}>
            {t('ideas.find', 'Find ideas')}
          </Button>
        )
      }
    >
      <TextField
        label={t('ideas.from', 'A few words about what you sell')}
        help={t('ideas.commas', 'Separated by commas')}
        value={seeds}
        onChange={setSeeds}
      />
      {ideas.data?.length === 0 && (
        <p className="mt-5 text-sm text-muted-foreground">{t('ideas.none', 'Nothing found. Try other words')}</p>
      )}
      {ideas.data && ideas.data.length > 0 && (
        <ul className="mt-5 divide-y border-y">
          {ideas.data.map((idea) => (
            <Idea
              key={idea.text}
              idea={idea}
              currency={campaign.currency}
              isChosen={chosen.has(idea.text)}
              onToggle={toggle}
            />
          ))}
        </ul>
      )}
    </Dialog>
  )
}

type IdeaProps = {
  idea: KeywordIdea
  currency: string
  isChosen: boolean
  /**
   * The row passes its own text along, so one function serves all rows.
   */
  onToggle: (text: string, isOn: boolean) => void
}

/**
 * The text is the label, the key in the list and the mark for a tick all at once, so two ideas
 * with the same text would be ticked together. The range of bids depends on the upper one alone:
 * with 0 there it is left out, while a lower bid of 0 is still shown beside a higher one.
 */
function Idea({ idea, currency, isChosen, onToggle }: IdeaProps) {
  const { t } = useTranslation('ads')
  const { number } = useNumber()
  const { text, searches, competition, lowBid, highBid } = idea
  return (
    <li className="flex flex-wrap items-center gap-x-4 gap-y-1 py-2 text-sm">
      <span className="min-w-48 flex-1">
        <Checkbox label={text} value={isChosen} onChange={(isOn) => onToggle(text, isOn)} />
      </span>
      <span className="tnum text-muted-foreground">
        {t('ideas.searches', '{{searches}} a month', { searches: number(searches) })}
      </span>
      {highBid > 0 && (
        <span className="tnum text-muted-foreground">
          {formatAdMoney(lowBid, { currency })} – {formatAdMoney(highBid, { currency })}
        </span>
      )}
      <LevelBadge level={competition} />
    </li>
  )
}
