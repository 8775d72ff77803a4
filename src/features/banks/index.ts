export { default as BankDetails } from './BankDetails.vue'
export { default as BankHome } from './BankHome.vue'
export { default as BankList } from './BankList.vue'
export { default as BankNotice } from './BankNotice.vue'
export { answeredCounts, chaptersOf, practiceFacts } from './bankFacts'
export { getSelectedBank } from './bankList'
export { default as Catalogue } from './Catalogue.vue'
export { default as ChapterList } from './ChapterList.vue'
export { stopInstalling } from './installBank'
export { default as QuestionBankUpdate } from './QuestionBankUpdate.vue'
export { default as SyncPage } from './SyncPage.vue'
export { splitTitle, subjectOf } from './titles'
export type { SelectedBank } from './types'
export {
  clearAllDataOnUpdate,
  clearAllLocalQuestionBanksOnLogout,
  clearAllStorageData,
  clearBankTables,
  wipeOncePerInstall,
} from './wipe'
