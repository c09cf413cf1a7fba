# The app's only activity: a full-screen WebView with the web build.

.class public Lcorvane/keldarfootball/App;
.super Landroid/app/Activity;

.field private page:Landroid/webkit/WebView;

.method public constructor <init>()V
    .locals 0
    invoke-direct {p0}, Landroid/app/Activity;-><init>()V
    return-void
.end method

.method protected onCreate(Landroid/os/Bundle;)V
    .locals 6
    invoke-super {p0, p1}, Landroid/app/Activity;->onCreate(Landroid/os/Bundle;)V

    new-instance v0, Landroid/webkit/WebView;
    invoke-direct {v0, p0}, Landroid/webkit/WebView;-><init>(Landroid/content/Context;)V
    iput-object v0, p0, Lcorvane/keldarfootball/App;->page:Landroid/webkit/WebView;
    const v1, 0xff0c1c36  # the page's colour, until it has loaded
    invoke-virtual {v0, v1}, Landroid/webkit/WebView;->setBackgroundColor(I)V

    invoke-virtual {v0}, Landroid/webkit/WebView;->getSettings()Landroid/webkit/WebSettings;
    move-result-object v1
    const/4 v2, 0x1
    invoke-virtual {v1, v2}, Landroid/webkit/WebSettings;->setJavaScriptEnabled(Z)V
    invoke-virtual {v1, v2}, Landroid/webkit/WebSettings;->setDomStorageEnabled(Z)V  # for saves

    new-instance v1, Lcorvane/keldarfootball/Files;
    invoke-direct {v1}, Lcorvane/keldarfootball/Files;-><init>()V
    invoke-virtual {v0, v1}, Landroid/webkit/WebView;->setWebViewClient(Landroid/webkit/WebViewClient;)V

    # Before Android 11, the page isn't notified of the keyboard and camera cutouts, so the layout leaves room for them.
    new-instance v1, Landroid/widget/FrameLayout;
    invoke-direct {v1, p0}, Landroid/widget/FrameLayout;-><init>(Landroid/content/Context;)V
    sget v3, Landroid/os/Build$VERSION;->SDK_INT:I
    const/16 v4, 30
    if-ge v3, v4, :fullSize
    invoke-virtual {v1, v2}, Landroid/widget/FrameLayout;->setFitsSystemWindows(Z)V
    :fullSize
    invoke-virtual {v1, v0}, Landroid/widget/FrameLayout;->addView(Landroid/view/View;)V
    invoke-virtual {p0, v1}, Landroid/app/Activity;->setContentView(Landroid/view/View;)V
    invoke-virtual {p0, v2}, Lcorvane/keldarfootball/App;->onWindowFocusChanged(Z)V  # full-screen from the start

    const/16 v4, 36
    if-lt v3, v4, :callsOnBackPressed
    new-instance v2, Lcorvane/keldarfootball/Back;
    invoke-direct {v2, p0}, Lcorvane/keldarfootball/Back;-><init>(Lcorvane/keldarfootball/App;)V
    :callsOnBackPressed

    # Since Android 10, a swipe from an edge means Back. The stick is at the left edge, so the gesture is disabled
    # there.
    const/16 v4, 29
    if-lt v3, v4, :load
    new-instance v2, Landroid/graphics/Rect;
    const/4 v3, 0
    const/16 v4, 200
    const/16 v5, 10000  # more than the height of any screen
    invoke-direct {v2, v3, v3, v4, v5}, Landroid/graphics/Rect;-><init>(IIII)V
    invoke-static {v2}, Ljava/util/Collections;->singletonList(Ljava/lang/Object;)Ljava/util/List;
    move-result-object v2
    invoke-virtual {v1, v2}, Landroid/widget/FrameLayout;->setSystemGestureExclusionRects(Ljava/util/List;)V
    :load

    const-string v1, "https://appassets.androidplatform.net/index.html"  # Android reserves this host for apps' own files
    invoke-virtual {v0, v1}, Landroid/webkit/WebView;->loadUrl(Ljava/lang/String;)V
    return-void
.end method

# Hides the system bars, which reappear whenever another window had the focus.
.method public onWindowFocusChanged(Z)V
    .locals 2
    invoke-super {p0, p1}, Landroid/app/Activity;->onWindowFocusChanged(Z)V
    iget-object v0, p0, Lcorvane/keldarfootball/App;->page:Landroid/webkit/WebView;
    const/16 v1, 0x1606  # HIDE_NAVIGATION, FULLSCREEN, IMMERSIVE_STICKY, and the LAYOUT flags for both
    invoke-virtual {v0, v1}, Landroid/webkit/WebView;->setSystemUiVisibility(I)V
    return-void
.end method

# Notifies the page that it is hidden, so that it pauses and saves.
.method protected onPause()V
    .locals 1
    iget-object v0, p0, Lcorvane/keldarfootball/App;->page:Landroid/webkit/WebView;
    invoke-virtual {v0}, Landroid/webkit/WebView;->onPause()V
    invoke-super {p0}, Landroid/app/Activity;->onPause()V
    return-void
.end method

.method protected onResume()V
    .locals 1
    invoke-super {p0}, Landroid/app/Activity;->onResume()V
    iget-object v0, p0, Lcorvane/keldarfootball/App;->page:Landroid/webkit/WebView;
    invoke-virtual {v0}, Landroid/webkit/WebView;->onResume()V
    return-void
.end method

# Back goes to the page as long as its history has entries; see phone.js.
.method public onBackPressed()V
    .locals 2
    iget-object v0, p0, Lcorvane/keldarfootball/App;->page:Landroid/webkit/WebView;
    invoke-virtual {v0}, Landroid/webkit/WebView;->canGoBack()Z
    move-result v1
    if-eqz v1, :leave
    invoke-virtual {v0}, Landroid/webkit/WebView;->goBack()V
    return-void
    :leave
    invoke-super {p0}, Landroid/app/Activity;->onBackPressed()V
    return-void
.end method

.method protected onDestroy()V
    .locals 1
    iget-object v0, p0, Lcorvane/keldarfootball/App;->page:Landroid/webkit/WebView;
    invoke-virtual {v0}, Landroid/webkit/WebView;->destroy()V
    invoke-super {p0}, Landroid/app/Activity;->onDestroy()V
    return-void
.end method
