/** The keys of the names of an item’s fields, in either record of one. */
export const itemLabels: Readonly<Record<string, string>> = {
  material: 'Item',
  quantity: 'Quantity',
  rate: 'Rate',
  activity: 'Activity',
  asset: 'Asset',
  supplier: 'Supplier',
  dockets: 'Docket',
  docket: 'Docket',
  comments: 'Comments',
  additional_answers: 'AdditionalQuestions',
}
