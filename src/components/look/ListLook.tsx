/*
 * Renders cards, allocations and selectable lists of the first generation with fixed data, so that
 * their variants can be compared. The one piece of state is the item clicked last:
 * `SelectableList` hands it to `setChosen`, and the next render marks the entry with the same
 * value as selected. The second selectable list shares that setter but is empty and loading.
 */
import { useState } from 'react'
import { AllocationCardList } from '../classic/cards/AllocationCardList'
import { GroupedCardList } from '../classic/cards/GroupedCardList'
import { makeEmailRow, makePhoneRow, makeTimeRangeRow } from '../classic/cards/cardRows'
import type { SelectableItem } from '../classic/lists/SelectableItem'
import { SelectableList } from '../classic/lists/SelectableList'
import { samplePicture } from './samplePicture'
import { Section } from './Section'

/**
 * A handler for clicks whose effect doesn't matter here. `onAllocationClick` gets a function that
 * returns it, so that call yields a handler rather than undefined.
 */
const nothing = () => undefined
/**
 * The index becomes the `value`: Jo Sand is 0, Ann Lee 1, Max Roe 2. As numbers they can't equal
 * the string 'crane' used further down. Since 0 is a valid value, a choice has to be compared with
 * `===` and not tested for truth.
 */
const workers = ['Jo Sand', 'Ann Lee', 'Max Roe'].map((primary, value) => ({ value, primary }))

/**
 * Also the base of the second allocation, which replaces `id` and `status` in a spread. That copy
 * is shallow: both records share the same `user`, `order` and `my_assets` objects, so changing one
 * of these in place would show in both.
 */
const pour = {
  id: 1,
  date: '2024-05-07T00:00:00',
  start_time: '2024-05-07T07:00:00',
  end_time: '2024-05-07T15:30:00',
  status: { name: 'confirmed' },
  user: { full_name: 'Jo Sand' },
  order: {
    id: 1024,
    client: { name: 'Harbour Civil' },
    project: { name: 'Bridge deck' },
    location: 'Gate 3',
  },
  order_task: { task: { name: 'Pour the slab' } },
  my_assets: [{ asset: { name: '20T crane' } }],
}

export function ListLook() {
  // Undefined until the first click, so nothing starts out selected. Only the `value` of the kept
  // item is read, and nothing here sets it back to undefined.
  const [chosen, setChosen] = useState<SelectableItem>()
  // Returns a copy and leaves `workers` as it is. After a click on Ann Lee, `chosen.value` is 1,
  // so the entry with value 1 gets true while 0 and 2 get false. The crane is not in `workers` and
  // makes the same comparison inline.
  const mark = (item: SelectableItem) => ({ ...item, isSelected: item.value === chosen?.value })
  return (
    <>
      <Section title="Cards of the first generation">
        <GroupedCardList
          limit={25}
          cards={[
            {
              key: '1',
              rows: [
                {
                  label: 'Name',
                  text: 'Jo Sand',
                  secondaryText: 'Crane operator',
                  thumbnail: { imageUrl: samplePicture, text: 'Jo Sand' },
                  onMoreOptionsClick: nothing,
                },
                makePhoneRow(() => '+61 400 000 123', 'Mobile', 'phoneMobile'),
                makeEmailRow(() => 'jo.sand.of.the.harbour.crew@example.com'),
                {
                  label: 'Location',
                  text: 'Harbour Road 12, gate 3',
                  icon: 'location',
                  tag: 'Night',
                  onEdit: nothing,
                },
                makeTimeRangeRow(
                  () => '2024-05-07T07:00:00',
                  () => '2024-05-07T15:30:00',
                  'ShiftDuration',
                ),
              ],
              statusColor: 'var(--ion-color-success)',
              topRightText: '# 1024',
              bottomLeftText: 'Signed',
              actions: [
                { label: 'View', icon: 'eye', onClick: nothing },
                { label: 'Delete', icon: 'delete', onClick: nothing, isDisabled: true },
              ],
            },
            {
              key: '2',
              title: 'Prestart check',
              subheader: 'Ann Lee - Tuesday, May 7, 2024',
              statusText: 'Needs action',
              statusColor: 'var(--ion-color-danger)',
              rows: [{ text: 'Bridge deck', secondaryText: 'Harbour Civil' }],
              additionalInformation: { icon: { name: 'warning', color: 'warning' }, text: 'Not sent yet' },
              onClick: nothing,
            },
            {
              groupTitle: 'Tuesday, May 7, 2024',
              noMarginTop: true,
              cards: [{ key: '3', rows: [{ text: 'Pour the slab', icon: 'task' }], onClick: nothing }],
            },
          ]}
        />
        <GroupedCardList isLoading loadingIcon="order" />
        <GroupedCardList />
      </Section>
      <Section title="Allocations of the first generation">
        <AllocationCardList
          allocations={[pour, { ...pour, id: 2, status: { name: 'pending' } }]}
          onAllocationClick={() => nothing}
        />
      </Section>
      <Section title="Choices of the first generation">
        <SelectableList
          items={[
            { groupTitle: 'Recommended', items: workers.map(mark) },
            {
              value: 'crane',
              primary: '20T crane',
              secondary: 'Registration ABC 123',
              icon: { name: 'asset' },
              isSelected: chosen?.value === 'crane',
            },
          ]}
          onItemClick={setChosen}
          onLoadMoreClick={nothing}
        />
        <SelectableList items={[]} onItemClick={setChosen} isLoading />
      </Section>
    </>
  )
}
