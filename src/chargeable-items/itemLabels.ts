/** The keys of the names of an item’s fields, in each record and form of one. */
export const itemLabels: Readonly<Record<string, string>> = {
  material: 'Item',
  quantity: 'Quantity',
  rate: 'Rate',
  activity: 'Activity',
  asset: 'Asset',
  supplier: 'Supplier',
  dockets: 'Docket',
  docket: 'Docket',
  docketImage: 'Docket',
  docketNumber: 'DocketNumber',
  docketDate: 'DocketDate',
  workItemCode: 'Workitem',
  comments: 'Comments',
  additional_answers: 'AdditionalQuestions',
  additionalAnswers: 'AdditionalQuestions',
}
