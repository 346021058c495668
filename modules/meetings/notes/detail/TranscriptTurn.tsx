/*
 * Draws one turn of a transcript: who speaks, when, and the sentences, each of which can be
 * clicked to hear it. The current turn alone reads the time of the player, to mark the sentence
 * being spoken. Name and text can each be swapped for a field; the field reports its words once
 * through onSave, and the turn closes it and passes on real changes to onRename or onCorrect.
 * Nothing is stored here beyond which field is open and what is typed in it.
 */
import { Pencil } from 'lucide-react'
import { memo, useState } from 'react'
import { sentencesOf } from '~/packages/core/languages/sentences'
import { blankBetween } from '~/packages/core/languages/spokenWords'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { sentenceTimes, type SpeakerTurn } from '~/packages/core/meetings/recording'
import { clockText } from '~/shared/recording/clockText'
import { Avatar } from '~/shared/ui/Avatar'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { type Player, usePlayer } from '~/shared/recording/player'

type Props = {
  turn: SpeakerTurn
  /**
   * The position among all turns of the transcript. It becomes data-turn, by which the list finds
   * the element to scroll to, and it tells onCorrect which turn is meant.
   */
  index: number
  face?: string | null
  /** The one before is by the same person, whose name need not stand here again. */
  isSame: boolean
  isCurrent: boolean
  player: Player
  /**
   * Left out where the text may not be changed, and then there is no pencil.
   */
  onCorrect?: (turn: number, text: string) => void
  /**
   * Left out where names may not be changed, and then the name is plain text instead of a button.
   */
  onRename?: (speaker: string, name: string) => void
}

export const TranscriptTurn = memo(function TranscriptTurn(props: Props) {
  const { t } = useTranslation('notes')
  const { turn, index, face, isSame, isCurrent, player, onCorrect, onRename } = props
  // In seconds, as player.seek takes it; clockText is given milliseconds, hence the factor: 75.5
  // becomes 75500.
  const { speaker, start } = turn
  // One value for both fields, so that name and text are not open at the same time. Undefined
  // means that the turn is just being read.
  const [editing, setEditing] = useState<'text' | 'name'>()
  return (
    <li data-turn={index} className={classes('group/turn flex gap-3.5', isSame && '-mt-4')}>
      <span className="w-8 shrink-0">{speaker && !isSame && <Avatar name={speaker} url={face} size={32} />}</span>
      <div className="min-w-0 flex-1">
        <div className="flex min-h-6 items-center gap-2 text-sm">
          {editing === 'name' ? (
            <Name
              name={speaker}
              onSave={(name) => {
                // Closes the field whatever was typed, also when nothing is to be saved.
                setEditing(undefined)
                // An emptied name is no name, and an unchanged one needs no request. The old name
                // goes along because it is what finds the turns to rename.
                if (name && name !== speaker) onRename?.(speaker, name)
              }}
            />
          ) : (
            speaker &&
            !isSame &&
            (onRename ? (
              <button
                type="button"
                title={t('rename', 'Change this name everywhere')}
                onClick={() => setEditing('name')}
                className="rounded-xs font-medium hover:underline"
              >
                {speaker}
              </button>
            ) : (
              <span className="font-medium">{speaker}</span>
            ))
          )}
          <button
            type="button"
            aria-label={t('playFrom', 'Play from {{time}}', { time: clockText(start * 1000) })}
            onClick={() => player.seek(start)}
            className={classes(
              'tnum touch-target relative rounded-xs',
              isCurrent ? 'font-medium text-primary-text' : 'text-muted-foreground hover:text-foreground',
            )}
          >
            {clockText(start * 1000)}
          </button>
          <span className="flex-1" />
          {onCorrect && editing !== 'text' && (
            <span className="opacity-0 group-hover/turn:opacity-100 focus-within:opacity-100 pointer-coarse:opacity-100">
              <IconButton
                icon={Pencil}
                size="xs"
                label={t('correct', 'Correct what is written')}
                onClick={() => setEditing('text')}
              />
            </span>
          )}
        </div>
        {editing === 'text' ? (
          <Correction
            text={turn.text}
            onSave={(text) => {
              setEditing(undefined)
              // An emptied field leaves the old text in place, as does Escape, which hands back
              // the very text that came in.
              if (text && text !== turn.text) onCorrect?.(index, text)
            }}
          />
        ) : isCurrent ? (
          <CurrentSentences turn={turn} player={player} />
        ) : (
          <Sentences turn={turn} player={player} />
        )}
      </div>
    </li>
  )
})

/**
 * A component of its own so that usePlayer runs for the current turn alone; the others draw
 * Sentences without looking at the time.
 */
function CurrentSentences({ turn, player }: Pick<Props, 'turn' | 'player'>) {
  const times = sentenceTimes(turn)
  // The last sentence that has begun, with 0.05 seconds of leeway. With times [0, 4.2, 9] and the
  // player at 4.17, 4.22 has passed 4.2, so sentence 1 is marked. Before the first time the result
  // is -1, which marks none.
  const current = usePlayer(player, () => times.findLastIndex((time) => time <= player.time() + 0.05))
  return <Sentences turn={turn} player={player} current={current} />
}

/**
 * Without current no sentence is marked, since no index equals undefined.
 */
function Sentences({ turn, player, current }: Pick<Props, 'turn' | 'player'> & { current?: number }) {
  return (
    // The time above does the same by keyboard.
    // oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-noninteractive-element-interactions
    <p
      dir="auto"
      className="text-lg wrap-anywhere"
      onClick={({ target }) => {
        // One handler serves all sentences and reads the index from the span that was hit. It
        // arrives as a string, so '0' is truthy and the first sentence works too; a click beside
        // the sentences finds none.
        const place = target instanceof HTMLElement && target.dataset.sentence
        // Selecting words with the mouse also ends in a click, and must not make the player jump.
        if (!place || window.getSelection()?.toString()) return
        // The position in sentenceTimes has to match the one in sentencesOf. Where a sentence has
        // no time, the start of the turn is played.
        player.seek(sentenceTimes(turn)[Number(place)] ?? turn.start)
      }}
    >
      {sentencesOf(turn.text).map((sentence, index, all) => (
        <span
          key={index}
          data-sentence={index}
          className={classes('cursor-pointer rounded-xs hover:bg-hover', index === current && 'bg-primary-soft')}
        >
          {sentence}
          {blankBetween(sentence, all[index + 1] ?? '')}
        </span>
      ))}
    </p>
  )
}

/**
 * Starts from the text as it was when the field opened, and does not take up later changes to it.
 * Leaving the field saves, just as Enter does.
 */
function Correction({ text, onSave }: { text: string; onSave: (text: string) => void }) {
  const { t } = useTranslation('notes')
  const [words, setWords] = useState(text)
  return (
    <Textarea
      hideLabel
      label={t('correct', 'Correct what is written')}
      // oxlint-disable-next-line jsx-a11y/no-autofocus -- the person asked for this field
      autoFocus
      maxLength={20_000}
      value={words}
      onChange={setWords}
      onBlur={() => onSave(words.trim())}
      onKeyDown={(event) => {
        // Hands back the original, which the turn finds unchanged and does not report.
        if (event.key === 'Escape') onSave(text)
        // Shift and Enter together still start a new line.
        if (event.key === 'Enter' && !event.shiftKey) {
          // Keeps the Enter that saves from also writing a line break into the field.
          event.preventDefault()
          onSave(words.trim())
        }
      }}
    />
  )
}

/**
 * Works like Correction, but on a single line, so Enter needs no look at Shift.
 */
function Name({ name, onSave }: { name: string; onSave: (name: string) => void }) {
  const { t } = useTranslation('notes')
  const [typed, setTyped] = useState(name)
  return (
    <TextField
      hideLabel
      size="sm"
      label={t('whoSpeaks', 'Who speaks here')}
      // oxlint-disable-next-line jsx-a11y/no-autofocus -- the person asked for this field
      autoFocus
      maxLength={80}
      value={typed}
      onChange={setTyped}
      onBlur={() => onSave(typed.trim())}
      onKeyDown={(event) => {
        if (event.key === 'Escape') onSave(name)
        if (event.key === 'Enter') onSave(typed.trim())
      }}
    />
  )
}
