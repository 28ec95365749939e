import { useState } from 'react'
import { AppBar } from '#/components/classic/AppBar'
import { FullForm, type PreparedFormResult, type ViewMode } from '..'
import { SampleChoices } from './SampleChoices'
import { sampleForm } from './sampleForm'
import { pickSamplePhoto, uploadSample } from './sampleFiles'
import './FormsLook.css'

/** Fill in, save, open again, only read, send. */
export function FormsLook() {
  const [choices] = useState(() => new SampleChoices())
  const [saved, setSaved] = useState<PreparedFormResult>()
  const [opened, setOpened] = useState({ times: 0, viewMode: 'edit' as ViewMode })
  const open = (viewMode: ViewMode) => setOpened(({ times }) => ({ times: times + 1, viewMode }))
  const [isSent, setIsSent] = useState(false)
  const [isBare, setIsBare] = useState(false)
  return (
    <div className="forms-look">
      <AppBar title="The forms" onBack={() => history.back()} />
      <div className="forms-look-page">
        <FullForm
          key={`${opened.times} ${isBare}`}
          metadata={sampleForm}
          result={saved}
          viewMode={opened.viewMode}
          hideTopLevelFields={isBare}
          disableSaveButton={isBare}
          dataManager={choices}
          onSave={setSaved}
          onPreview={(result) => {
            setSaved(result)
            open('readonly')
          }}
          onSubmit={(result) => {
            setSaved(result)
            setIsSent(true)
          }}
          onUpload={uploadSample}
          onAddPhoto={pickSamplePhoto}
        />
        <div className="forms-look-buttons">
          <button onClick={() => open('edit')}>Open again</button>
          <button onClick={() => open('readonly')}>Only read</button>
          <button onClick={() => setIsBare(!isBare)}>{isBare ? 'With' : 'Without'} its head</button>
        </div>
        {isSent && <p>Sent</p>}
        {saved && <pre data-testid="result">{JSON.stringify(saved, null, 2)}</pre>}
      </div>
    </div>
  )
}
