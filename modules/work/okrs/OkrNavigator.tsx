import { useState } from 'react'
import { KeyResultView } from './KeyResultView'
import { ObjectiveList } from './ObjectiveList'
import { ObjectiveView } from './ObjectiveView'

type OkrView =
  | { view: 'landing' }
  | { view: 'objective'; objectiveId: string }
  | { view: 'key-result'; objectiveId: string; krId: string }

/** From the goals of a quarter to one of them, and on to one of its key results. */
export function OkrNavigator() {
  const [cycleId, setCycleId] = useState<string>()
  const [place, setPlace] = useState<OkrView>({ view: 'landing' })
  const toObjective = (objectiveId: string) => setPlace({ view: 'objective', objectiveId })
  if (place.view === 'landing') {
    return <ObjectiveList cycleId={cycleId} onCycle={setCycleId} onSelectObjective={toObjective} />
  }
  const { objectiveId } = place
  if (place.view === 'objective') {
    return (
      <ObjectiveView
        objectiveId={objectiveId}
        onBack={() => setPlace({ view: 'landing' })}
        onSelectKR={(krId) => setPlace({ view: 'key-result', objectiveId, krId })}
      />
    )
  }
  return <KeyResultView krId={place.krId} onBack={() => toObjective(objectiveId)} />
}
