/*
 * Shows rows to swipe over a list of numbers kept in state: deleting a row filters its number out,
 * clicking one adds a new number in front.
 */
import { useState } from 'react'
import { FlipList, FlipListItem } from '../kit/swipe/FlipListItem'
import { Section } from './Section'

export function SwipeLook() {
  // The numbers are React keys as well, so a new one is the largest plus one: [1, 2, 3] becomes
  // [4, 1, 2, 3].
  const [workers, setWorkers] = useState([1, 2, 3])
  return (
    <Section title="Rows to swipe">
      <FlipList>
        {workers.map((worker) => (
          <FlipListItem
            key={worker}
            tutorialID="look"
            onDelete={() => setWorkers(workers.filter((other) => other !== worker))}
          >
            <button
              type="button"
              style={{ display: 'block', width: '100%', padding: 16 }}
              onClick={() => setWorkers([Math.max(...workers) + 1, ...workers])}
            >
              Worker {worker}
            </button>
          </FlipListItem>
        ))}
      </FlipList>
    </Section>
  )
}
