/*
 * Lays out the kit's components section by section with fixed sample props, so their variants can
 * be compared on one page. Most callbacks do nothing, which means that a tap on those samples
 * changes nothing outside the component itself. The exceptions are the global banner and the
 * segmented control, which are tied to the two pieces of state here, and the form fields, whose
 * values Formik holds. Several samples differ in a single prop, so removing one that looks like a
 * repeat can lose a variant.
 */
import { IonButton, IonList } from '@ionic/react'
import { constructOutline, documentTextOutline, timeOutline } from 'ionicons/icons'
import { Formik } from 'formik'
import { useState } from 'react'
import { Section } from './Section'
import { AllocationCard, AllocationCardSkeleton } from '../kit/AllocationCard'
import { AppLogo } from '../kit/AppLogo'
import { AvatarImage } from '../kit/AvatarImage'
import { Banner } from '../kit/Banner'
import { ChevronCardList } from '../kit/ChevronCardList'
import { CountedTextArea } from '../kit/CountedTextArea'
import { Divider } from '../kit/Divider'
import { EmptyListMessage } from '../kit/EmptyListMessage'
import { ImageInput } from '../kit/ImageInput'
import { InitialsAvatar } from '../kit/InitialsAvatar'
import { InlineNotice } from '../kit/InlineNotice'
import { ItemField } from '../kit/ItemField'
import { ItemSelectField } from '../kit/ItemSelectField'
import { LabelledDateField } from '../kit/LabelledDateField'
import { LabelledNumberField } from '../kit/LabelledNumberField'
import { LabelledTextField } from '../kit/LabelledTextField'
import { ListRow } from '../kit/ListRow'
import { ChoiceItem } from '../kit/ChoiceItem'
import { LoadingScreen } from '../kit/LoadingScreen'
import { noImages, QuantityImageField } from '../kit/QuantityImageField'
import { ReadOnlyInfoText } from '../kit/ReadOnlyInfoText'
import { RemovableImage } from '../kit/RemovableImage'
import { SegmentedControl } from '../kit/SegmentedControl'
import { SkeletonItem } from '../kit/SkeletonItem'
import { TagIcon } from '../kit/TagIcon'
import { TenantSelector } from '../kit/TenantSelector'
import { TimesheetStatusChip, TimesheetStatusChipSkeleton } from '../kit/TimesheetStatusChip'
import { AllowancesSummaryCard, BreakSummaryCard, TimesheetSummaryCard } from '../kit/TimesheetSummaryCard'
import { samplePicture } from './samplePicture'

/**
 * In the form section, noImages is spread into the initial values to supply the starting values
 * that belong to QuantityImageField. It comes first, so the keys written after it win if a name is
 * ever the same in both. The saved picture is not part of those values; it goes in through its own
 * prop. The fields sit in a div, not in a form element, so they have no submit of their own, and
 * the empty onSubmit is there because Formik's props require one.
 */
export function KitLook() {
  // Has to equal the value of one of the control's options, here shifts or timesheets, for that
  // option to count as selected. The labels are free to change, but a renamed value must be
  // renamed here too. Nothing else on the page reads it, so switching shows the control's own look
  // and swaps no content.
  const [tab, setTab] = useState('shifts')
  // The button in the first section sets this and a tap on the banner clears it. While it is false
  // the banner is not rendered at all, so each showing mounts it afresh. It stands before the
  // sections and outside them, as a message for the whole page would, unlike the inline banners
  // that sit among the notices.
  const [isBannerShown, setIsBannerShown] = useState(false)
  // A few sample values are easy to break. The overlap notice is written in braces because \n is a
  // line break only in a JavaScript string; in a plain JSX attribute it would appear as a
  // backslash and an n. The map centre is latitude first: -33.8568, 151.2153 cannot be turned
  // round, as no latitude goes beyond 90. The active tenant id must be in the list, and 2 picks
  // the one with the longest name, a good test of how the selector copes with width.
  return (
    <>
      {isBannerShown && (
        <Banner
          displayType="globalBanner"
          messageType="alert"
          primaryText="2 items failed to sync when you came back online."
          secondaryText="Tap here to find out more."
          onClick={() => setIsBannerShown(false)}
        />
      )}
      <Section title="Banners and notices">
        <Banner
          displayType="inline"
          messageType="alert"
          primaryText="Your workspace is inactive"
          secondaryText="Ask your administrator to open it again."
        />
        <Banner
          messageType="info"
          primaryText="A new version is ready"
          onClose={() => undefined}
          onClick={() => undefined}
        />
        <Banner
          messageType="loading"
          primaryText="You're back online."
          secondaryText="Syncing your offline changes..."
        />
        <InlineNotice severity="info" message="The client signs at the end of the day." />
        <InlineNotice severity="alert" message={'The times overlap.\nCorrect one of them.'} />
        <IonButton onClick={() => setIsBannerShown(true)}>Global banner</IonButton>
      </Section>
      <Section title="Workspaces">
        <TenantSelector
          tenantDetails={[
            { tenantId: 1, tenantName: 'Harbour Civil' },
            { tenantId: 2, tenantName: 'Northline Construction and Earthworks Pty Ltd' },
            { tenantId: 3, tenantName: 'Southern Paving' },
          ]}
          activeTenantId={2}
          onTenantSelect={() => undefined}
        />
      </Section>
      <Section title="Fields">
        <IonList className="card-list">
          <ItemField label="Location" value="Pier 4, Harbour Road" readonly navigationIndicator />
          <ItemField label="Client | Project" value="Harbour Civil | Bridge deck" readonlyPrimary />
          <ItemField
            label="Start"
            value="7:00 AM"
            readonly
            iconStart={timeOutline}
            iconStartColor="var(--ion-color-success)"
            iconEnd={documentTextOutline}
            iconEndColor="var(--ion-color-danger)"
            message="Changed by Jo Sand"
          />
          <ItemField label="Activity" value="Concrete pour" readonly isSelected />
          <ItemField label="Notes" value="Wet ground on the north side." placeholder="Add notes" />
          <ItemField label="Quantity" value="12" type="number" inputMode="decimal" />
          <ItemField label="Comment" placeholder="Add a comment" />
          <ItemSelectField label="Activity" value="Concrete pour" />
          <ItemSelectField label="Asset" placeholder="Select an asset" />
          <SkeletonItem noLine />
        </IonList>
      </Section>
      <Section title="Form fields">
        <Formik
          initialValues={{ ...noImages, name: 'Bridge deck', hours: 0, date: '', note: 'Wet ground' }}
          onSubmit={() => undefined}
        >
          <div>
            <LabelledTextField name="name" label="Name" />
            <LabelledNumberField name="hours" label="Hours" />
            <LabelledDateField name="date" label="Date" placeholder="Select a date" />
            <CountedTextArea name="note" label="Note" />
            <QuantityImageField
              savedImages={[{ id: 'deck', url: samplePicture }]}
              onChange={() => undefined}
            />
          </div>
        </Formik>
      </Section>
      <Section title="Rows, tags, people">
        <ListRow title="Bridge deck, north side" subtitle="Order 1024" onClick={() => undefined}>
          <TagIcon icon={constructOutline} backgroundColor="var(--ion-color-primary)" />
          <TagIcon icon={documentTextOutline} backgroundColor="var(--ion-color-warning)" />
        </ListRow>
        <ChevronCardList onClick={() => undefined}>
          <ListRow isGroupItem title="Jo Sand" subtitle="Crane operator" lines />
          <ListRow isGroupItem title="Ann Lee" subtitle="Labourer" subtitleWeight={300} />
        </ChevronCardList>
        <IonList>
          <ChoiceItem isChosen onClick={() => undefined}>
            Concrete pour
          </ChoiceItem>
          <ChoiceItem isChosen={false} start={<InitialsAvatar alt="Ann Lee" />} onClick={() => undefined}>
            Ann Lee
          </ChoiceItem>
        </IonList>
        <div className="look-flow">
          <AppLogo />
          <AvatarImage />
          <InitialsAvatar alt="Mary Ann Lee" />
          <InitialsAvatar alt="Jo Sand" src={samplePicture} />
        </div>
        <SegmentedControl
          value={tab}
          onChange={setTab}
          options={[
            { value: 'shifts', label: 'Shifts' },
            { value: 'timesheets', label: 'Timesheets' },
          ]}
        />
        <Divider />
      </Section>
      <Section title="Pictures">
        <RemovableImage src={samplePicture} alt="A site" onDelete={() => undefined} />
        <ImageInput buttonText="Add a photo" onChange={() => undefined} />
        <ImageInput noActionSheet onChange={() => undefined} />
      </Section>
      <Section title="Timesheet, read only">
        <TimesheetStatusChip status="PENDING_SUBMISSION" modifiedByOther="Jo Sand" />
        <TimesheetStatusChipSkeleton />
        <TimesheetSummaryCard
          timesheet={{
            site: { name: 'Harbour Civil | Bridge deck' },
            location: 'Pier 4',
            workerRole: { name: 'Crane operator' },
            asset: { name: '20T crane' },
          }}
        />
        <ReadOnlyInfoText infoText="Approved timesheets can't be changed" isLockIcon />
        <AllowancesSummaryCard allowances={[{ name: 'Meal' }, { name: 'Travel' }]} />
        <BreakSummaryCard breakMinutes={30} />
      </Section>
      <Section title="Allocation">
        <AllocationCard
          mapCenter={[-33.8568, 151.2153]}
          location="Pier 4, Harbour Road"
          startAt="7:00 AM"
          endAt="3:30 PM"
          supervisor
          roleName="Site supervisor"
          asset="20T crane"
          clientName="Harbour Civil"
          projectName="Bridge deck"
          orderDbId={1024}
          orderName="North side"
        />
        <AllocationCardSkeleton />
      </Section>
      <Section title="Loading and empty">
        <LoadingScreen />
        <EmptyListMessage message="No Other Activities found." />
      </Section>
    </>
  )
}
