import { fireEvent, render, screen } from '@testing-library/react'
import { Formik } from 'formik'
import { act } from 'react'
import { expect, test, vi } from 'vitest'
import { QuantityImageField, type ImageValues } from './QuantityImageField'

test('two pictures that are deleted at once are both gone, and a tap tells its place in its group', () => {
  let values: ImageValues | undefined
  const savedImages = ['a', 'b', 'c'].map((id) => ({ id, url: `https://files/${id}` }))
  const added = { localUrl: 'data:,', blob: new Blob(), filename: 'new.png', size: '' }
  const onImageSelect = vi.fn()
  render(
    <Formik initialValues={{ addImages: [added], removeImages: [] }} onSubmit={() => undefined}>
      {(form) => {
        values = form.values
        return (
          <QuantityImageField
            savedImages={savedImages}
            onImageSelect={onImageSelect}
            onChange={() => undefined}
          />
        )
      }}
    </Formik>,
  )
  const [first, second] = screen.getAllByRole('button', { name: 'Delete' })
  act(() => {
    first!.click()
    second!.click()
  })
  expect(values!.removeImages.map(({ id }) => id)).toEqual(['a', 'b'])
  fireEvent.click(screen.getByRole('button', { name: 'Image' }))
  fireEvent.click(screen.getByRole('button', { name: 'new.png' }))
  expect(onImageSelect.mock.calls).toEqual([
    [0, 'saved'],
    [0, 'added'],
  ])
})
