// The browser keeps the storage of the previous test file.
localStorage.clear()
