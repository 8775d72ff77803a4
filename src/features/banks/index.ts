export {
  clearAllDataOnUpdate,
  clearAllLocalQuestionBanksOnLogout,
  clearAllStorageData,
  clearBankTables,
  wipeOncePerInstall,
} from './wipe'
