/*
 * Lays out the first-generation components in titled sections with fixed sample data, so that they
 * can be seen and tried side by side. The sections are independent but for three pieces of local
 * state: a tap counter, the selected tab and whether the options sheet is open. Taps on the
 * coloured buttons reach the checkbox in the page frame through the counter, and a button in that
 * frame opens the sheet, which is rendered outside it. The other callbacks lead nowhere, so
 * nothing is stored.
 */
import { useState } from 'react'
import { Section } from './Section'
import type { TextSizeName } from '#/foundation/theme'
import { Accordion } from '../classic/Accordion'
import { AppBar } from '../classic/AppBar'
import { Avatar } from '../classic/Avatar'
import { AvatarStack } from '../classic/AvatarStack'
import { GlobalButton, type GlobalButtonProps } from '../classic/GlobalButton'
import { Icon } from '../classic/Icon'
import { iconPictures, type IconName } from '../classic/iconPictures'
import { LabelledIcon } from '../classic/LabelledIcon'
import { LocationRow } from '../classic/LocationRow'
import { MapMarker } from '../classic/MapMarker'
import { MapPolygon } from '../classic/MapPolygon'
import { MapView } from '../classic/MapView'
import { MenuItemList } from '../classic/MenuItemList'
import { ShimmerLine } from '../classic/ShimmerLine'
import { SkeletonLines } from '../classic/SkeletonLines'
import { Typography } from '../classic/Typography'
import { CheckboxList } from '../classic/CheckboxList'
import { DetailRowList } from '../classic/DetailRowList'
import { EmptyStateNotice } from '../classic/EmptyStateNotice'
import { FooterButtonBar } from '../classic/FooterButtonBar'
import { OptionsSheet } from '../classic/OptionsSheet'
import { Screen } from '../classic/Screen'
import { TabBar } from '../classic/TabBar'
import { TaggedRowsList } from '../classic/TaggedRowsList'
import { samplePicture } from './samplePicture'

/**
 * From small to ultra, and the order matters: the text section shows all six, while the avatars
 * take the first four, small to xlarge. A size put in before xlarge would push that one out of the
 * avatar row. The type refuses a name the theme doesn't know, but doesn't notice one that is
 * missing here.
 */
const sizes: TextSizeName[] = ['small', 'medium', 'large', 'xlarge', 'xxlarge', 'ultra']
/**
 * `as const` keeps the exact names; as plain strings they would no longer tell which colours they
 * are. Each name is also the button's text and key. Four colours in three variants make twelve
 * buttons, and each variant adds one that is disabled.
 */
const colors = ['primary', 'secondary', 'tertiary', 'error'] as const
/**
 * Typed by the button's own prop, so a variant dropped there fails to compile here. Each variant
 * fills a row of its own.
 */
const variants: GlobalButtonProps['variant'][] = ['filled', 'outline', 'ghost']
/**
 * Six people for a box 110 pixels wide, some 18 pixels each if they stood side by side, so the
 * stack is seen when it is short of room. The entries have a name but no picture.
 */
const people = ['Jo Sand', 'Ann Lee', 'Max Roe', 'Ida Ray', 'Tom Fox', 'Eva Poe'].map((text) => ({ text }))
/**
 * For callbacks whose effect doesn't matter here, such as going back or saving. The checkbox list
 * gets it too, and as its ticks come from fixed `isChecked` values, a tap there changes nothing in
 * this component's state.
 */
const nothing = () => undefined

/**
 * The page frames stand in boxes with a relative position and a fixed height, 420 and 200 pixels,
 * so that parts placed absolutely inside are measured against the box and not the whole page. The
 * bare `false` between the accordion items is what an unmet condition leaves in JSX: the accordion
 * has to cope with a child that is no item.
 */
export function ClassicLook() {
  // Each coloured button adds one and the delete icon sets it back to 0. The checkbox in the page
  // frame is ticked when the number is odd: 0 is off, 1 on, 2 off again. Its own toggle adds one
  // as well, which is why it always flips.
  const [taps, setTaps] = useState(0)
  // Must equal one of the values given to the tab bar, which serve as labels too. Changing it
  // moves the selection; the content below stays the same for every tab.
  const [tab, setTab] = useState('Details')
  // Set by the Options button in the frame's toolbar and cleared through the sheet's `onClose`.
  // The two options do nothing themselves, so a choice closes the sheet only if the sheet calls
  // `onClose` for it.
  const [isSheetOpen, setIsSheetOpen] = useState(false)
  // Some samples depend on their numbers. The refresh resolves after 900 ms, long enough to see it
  // at work though nothing is loaded. The map is centred on its marker, which lies inside the
  // triangle: halfway down, at latitude -33.857, the triangle spans longitudes 151.214 to 151.218,
  // and the marker is at 151.215. The icons are read from the keys of `iconPictures`, so a new
  // picture appears here without a change.
  return (
    <>
      <Section title="First generation: text">
        {sizes.map((size) => (
          <Typography key={size} size={size} noWrap>
            {size}: Pour the slab
          </Typography>
        ))}
        <Typography size="small" color="hint" bump={1}>
          Moved up to the line above
        </Typography>
      </Section>
      <Section title="App bars">
        <AppBar
          title="Journal entry for a long order name"
          onBack={nothing}
          secondaryAction={{ icon: 'options', onClick: nothing }}
        />
        <AppBar title="Edit" onClose={nothing} />
        <AppBar title="3 selected" onBack={nothing} status="active" />
        <AppBar title="Submitting" onBack={nothing} initiallyDisabled />
        <AppBar
          title="Chargeable item"
          onBack={nothing}
          secondaryAction={{ text: 'Save', onClick: nothing }}
        />
      </Section>
      <Section title="Buttons and avatars">
        {variants.map((variant) => (
          <div key={variant} className="look-flow">
            {colors.map((color) => (
              <GlobalButton
                key={color}
                buttonText={`${color}`}
                {...{ variant, color }}
                onClick={() => setTaps(taps + 1)}
              />
            ))}
            <GlobalButton buttonText="Off" variant={variant} isDisabled />
          </div>
        ))}
        <div className="look-flow">
          {sizes.slice(0, 4).map((size) => (
            <Avatar key={size} size={size} text="Ann Lee" hideText />
          ))}
          <Avatar imageUrl={samplePicture} text="Jo Sand" size="large" textSize="medium" isSelected />
          <Avatar size="large" />
          <Icon name="delete" color="error" onClick={() => setTaps(0)} />
        </div>
        <div style={{ width: 160 }}>
          <Avatar text="Mary Ann Lee of the harbour crew" noWrap />
        </div>
        <LabelledIcon name="image" color="selected" text="A photo of gate 2" />
        <div style={{ display: 'flex', width: 110 }}>
          <AvatarStack avatars={people} />
        </div>
      </Section>
      <Section title="Sections that fold">
        <Accordion>
          <Accordion.Item title="Assets" icon="asset" count={3} initiallyOpen>
            <Typography>20T crane, two excavators</Typography>
          </Accordion.Item>
          {false}
          <Accordion.Item title="Attachments" icon="attachment" count={0}>
            <Typography>None</Typography>
          </Accordion.Item>
        </Accordion>
      </Section>
      <Section title="Page frame">
        <div style={{ position: 'relative', height: 420 }}>
          <Screen
            title="Forms"
            location="/look"
            onRefresh={() => new Promise((resolve) => setTimeout(resolve, 900))}
            waiting
          >
            <Screen.AppBarButtons>
              <Screen.AppBarButtons.Checkbox
                label="All"
                isChecked={taps % 2 === 1}
                onToggle={() => setTaps(taps + 1)}
              />
            </Screen.AppBarButtons>
            <Screen.SubToolbar>
              <TabBar
                selected={tab}
                onChange={setTab}
                tabs={['Details', 'Documents', 'Form results', 'Allocations', 'Timesheets'].map((value) => ({
                  value,
                  label: value,
                }))}
              />
            </Screen.SubToolbar>
            <Screen.Content>
              <DetailRowList
                rows={[
                  { label: 'Client', text: 'Harbour Civil' },
                  { label: 'Order', emptyText: 'No order' },
                  { label: 'Project', text: 'Bridge deck', button: { label: 'View', action: nothing } },
                ]}
              />
              <TaggedRowsList
                rows={[{ key: 1, text: 'Prestart check', tag: 'Required', onClick: nothing }]}
              />
              <CheckboxList
                items={[
                  {
                    value: 1,
                    text: 'Jo Sand',
                    secondary: 'Crane operator',
                    isChecked: true,
                    statusColor: '#7AC74F',
                    tags: [
                      { id: 1, name: 'First aid', color: '#004AEE' },
                      { id: 2, name: 'Night shift', color: '#FFECBB' },
                    ],
                  },
                  { value: 2, text: 'Ann Lee', isChecked: false, noPadding: true },
                ]}
                checkedValuesAdded={nothing}
                checkedValuesRemoved={nothing}
                loadingRowsCount={1}
              />
              <EmptyStateNotice
                icon="noInternet"
                primaryText="This information is not available while offline"
              />
            </Screen.Content>
            <Screen.ToolbarButtons grow helper={{ text: 'timesheet.noSign', icon: 'signature' }}>
              <GlobalButton buttonText="Options" variant="outline" onClick={() => setIsSheetOpen(true)} />
            </Screen.ToolbarButtons>
          </Screen>
        </div>
        <div style={{ position: 'relative', height: 200 }}>
          <Screen rawTitle="Without a way back" hideBackButton style={{ background: 'white' }}>
            <Screen.Content>
              <Typography>The buttons stick to the bottom.</Typography>
            </Screen.Content>
          </Screen>
          <FooterButtonBar
            stickToBottom
            buttons={[
              { buttonText: 'Cancel', variant: 'ghost', color: 'secondary', onClick: nothing },
              { buttonText: 'Save', onClick: nothing },
            ]}
          />
        </div>
        <OptionsSheet
          isOpen={isSheetOpen}
          onClose={() => setIsSheetOpen(false)}
          options={[
            { text: 'Edit', name: 'edit', onClick: nothing },
            { text: 'Delete', name: 'delete', color: 'error', onClick: nothing },
          ]}
        />
      </Section>
      <Section title="Menu">
        <MenuItemList
          menuItems={[
            {
              icon: 'timesheet',
              primaryText: 'Daily Log',
              secondaryText: 'View shifts and submit timesheets.',
              displayWhenOffline: true,
            },
            { icon: 'docket', primaryText: 'Dockets', secondaryText: 'Upload and send your dockets.' },
            { icon: 'form', primaryText: 'Forms', disable: true },
          ]}
        />
      </Section>
      <Section title="Map">
        <div style={{ height: 220 }}>
          <MapView centerPosition={[-33.857, 151.215]} zoom={15}>
            <MapPolygon
              polygon={{
                markerRadius: 5,
                coordinates: [
                  { lat: -33.855, lng: 151.211 },
                  { lat: -33.855, lng: 151.219 },
                  { lat: -33.859, lng: 151.217 },
                ],
              }}
            />
            <MapMarker marker={[-33.857, 151.215]} />
          </MapView>
        </div>
        <LocationRow
          geoMarker={{
            id: 1,
            label: 'Harbour Road gate',
            geolocation: { latitude: -33.857, longitude: 151.215 },
          }}
          onLabelClick={nothing}
          onGetDirectionClickEvent={{ view: 'Details', action: 'Directions' }}
        />
      </Section>
      <Section title="Loading">
        <SkeletonLines />
        <SkeletonLines lines={2} loadingTextProps={{ height: 'small', width: 'short', bump: 0.5 }} />
        <ShimmerLine />
        <ShimmerLine height={1} hasBreak={false} variableWidth />
      </Section>
      <Section title="Icons by name">
        <div className="look-flow">
          {(Object.keys(iconPictures) as IconName[]).map((name) => (
            <div key={name} className="look-icon">
              <Icon name={name} />
              <div>{name}</div>
            </div>
          ))}
        </div>
      </Section>
    </>
  )
}
