import { move } from '@dnd-kit/helpers'
import { useState } from 'react'
import { CatalogGalleryThumb } from './CatalogGalleryThumb'
import { DragArea } from './DragArea'
import { OptionList } from './OptionList'

const picture = (color: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1 1"><path fill="${color}" d="M0 0h1v1H0z"/></svg>`)}`

const found = [
  { value: 'plate', label: 'Dinner plate', note: '€9.40', group: 'Products' },
  { value: 'cup', label: 'Cup', note: '€6.10', group: 'Products' },
]

export default function GalleryExamples() {
  const [pictures, setPictures] = useState(['peru', 'teal', 'slategray'].map(picture))
  const [active, setActive] = useState(0)
  const [chosen, setChosen] = useState('cup')
  return (
    <div className="grid gap-5">
      <DragArea onDragEnd={(event) => !event.canceled && setPictures((before) => move(before, event))}>
        <ul aria-label="Pictures" className="flex flex-wrap gap-3">
          {pictures.map((url, index) => (
            <CatalogGalleryThumb
              key={url}
              url={url}
              index={index}
              isFirst={index === 0}
              onRemove={() => setPictures(pictures.filter((other) => other !== url))}
            />
          ))}
        </ul>
      </DragArea>
      <OptionList
        id="gallery-found"
        label="Found"
        options={found}
        active={active}
        onActive={setActive}
        isChosen={({ value }) => value === chosen}
        onChoose={({ value }) => setChosen(value)}
      />
    </div>
  )
}
