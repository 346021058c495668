import { ArrowRight, Mail, Phone } from 'lucide-react'
import { AiSuggestionChip } from './AiSuggestionChip'
import { IconLink } from './IconLink'
import { Property } from './Property'
import { PropertyList } from './PropertyList'
import { TextField } from './TextField'
import { Timeline } from './Timeline'
import type { SaveOutcome } from './useEditInPlace'

const after = (outcome: SaveOutcome) => () =>
  new Promise<SaveOutcome>((resolve) => setTimeout(() => resolve(outcome), 500))

const answers: [label: string, outcome: SaveOutcome][] = [
  ['Is saved', 'saved'],
  ['Is refused', { refused: 'This already exists' }],
  ['Finds no line', 'unsent'],
]

const now = Date.now()
const ago = (hours: number) => new Date(now - hours * 3600_000).toISOString()

export default function RecordsExamples() {
  return (
    <div className="grid gap-4">
      <PropertyList>
        {answers.map(([label, outcome]) => (
          <Property
            key={label}
            label={label}
            value="Blue glaze"
            show={(value) => value}
            onSave={after(outcome)}
            edit={(field) => <TextField {...field} />}
          />
        ))}
        <Property label="Only read" value="" show={(value) => value} />
      </PropertyList>
      <div className="flex items-center gap-2">
        <IconLink icon={Mail} label="Write to Ingrid" href="mailto:ingrid@nordhem.example" />
        <AiSuggestionChip value="Nordhem Living" onApply={() => undefined} />
      </div>
      <Timeline
        items={[
          {
            id: '1',
            at: ago(1),
            icon: ArrowRight,
            tone: 'neutral',
            sentence: (
              <>
                <b>You</b> changed stage: Proposal → Negotiation
              </>
            ),
          },
          {
            id: '2',
            at: ago(50),
            icon: Phone,
            tone: 'green',
            sentence: (
              <>
                <b>Jonas Lind</b> called Ingrid Solberg, 14 min
              </>
            ),
            text: 'Wants the shelf displays in oak.',
          },
        ]}
      />
    </div>
  )
}
