/** For tests: signs the open order-based diary as its page shows it. */
export async function signShownDiary() {
  const { contentOf, sendSiteDiary } = await import('#/sitediary-orders/signing/sendSiteDiary')
  const { SiteDiaryStore } = await import('#/sitediary-orders/models/SiteDiaryStore')
  return sendSiteDiary([], contentOf(SiteDiaryStore.open!.diary))
}
