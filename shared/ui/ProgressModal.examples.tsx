import { useEffect, useState } from 'react'
import { Button } from './Button'
import { ProgressModal } from './ProgressModal'

export default function ProgressModalExamples() {
  const [progress, setProgress] = useState<number>()
  useEffect(() => {
    if (progress === undefined) return
    const timer = setTimeout(() => setProgress(progress < 1 ? progress + 0.1 : undefined), 300)
    return () => clearTimeout(timer)
  }, [progress])
  return (
    <>
      <Button onClick={() => setProgress(0)}>Export film</Button>
      <ProgressModal open={progress !== undefined} label="Exporting film" progress={progress} />
    </>
  )
}
